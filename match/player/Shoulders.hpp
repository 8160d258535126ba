#pragma once

class InGameState_Script;

/// No man stands where another does: who has come too near is shouldered aside.
void KeepMenApart(const InGameState_Script& match);
