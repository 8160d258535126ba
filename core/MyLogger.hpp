#pragma once
#include <string_view>

/// Named channels for the developers' traces. Nearly all are silent; four write to the log of development builds.
class MyLogger {
    struct Silent {
        void operator()(std::string_view /*message*/) const {}
        void operator()(std::string_view /*source*/, std::string_view /*message*/) const {}
    };
    struct InDevelopment {
        void operator()(std::string_view message) const;
    };

public:
    static constexpr InDevelopment LogAD{}, LogAE{}, LogAF{}, LogV1{};
    static constexpr Silent Log{}, LogQzv{}, LogA{}, LogB{}, LogC{}, LogD{}, LogE{}, LogF{}, LogG{}, LogH{}, LogI{},
        LogK{}, LogM{}, LogO{}, LogP{}, LogR{}, LogS{}, LogT{}, LogU{}, LogV{}, LogW{}, LogX{}, LogY{}, LogZ{}, LogAA{},
        LogAB{}, LogAC{}, LogIklan{}, LogKhusus{}, LogKhusus2{}, LogKhusus3{}, LogKhusus4{}, LogKhusus5{}, LogKhusus6{},
        LogChat{}, LogAneh{}, LogAneh2{}, LogMenu{}, LogMenu2{}, LogMenu3{}, LogAja1{}, LogAja2{}, LogAja3{}, LogOke{},
        Log2017_11_03{}, Log2017_11_04{}, Log2017_11_05{}, Log2017_11_09{}, Log2017_11_11{}, Log_Init_Problem{},
        LogChecking{}, LogKhususOn1{}, LogKhususOn2{}, LogA1{}, LogA2{}, LogA3{}, LogA3x{}, LogA3y{}, LogA3z{}, LogB1{},
        LogB2{}, LogB3{}, LogC1{}, LogC2{}, LogC3{}, LogC4{}, LogKhususPlayer{}, LogGameLain{}, LogTest{}, LogTest2{},
        LogError{};
};

/// The same for the table-soccer mode.
class MyLogger2D {
public:
    static void Log(std::string_view message);      ///< in every build
    static void LogDev(std::string_view message);   ///< in development builds
};

class Loggers {
public:
    static void tracev(std::string_view /*tag*/, std::string_view /*isi*/) {}
};
