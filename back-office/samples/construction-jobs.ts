import type { CompanyTables } from './company-tables.ts';

/** The contractor's jobs, with their costs, variations and tasks. `jobs.ts` names the columns. */
export const constructionJobs = {
  costItems: `
    prelims  | SITEMAN | L | Site management                          | HR    | 34.50  |    | 420
    prelims  | CABIN   | P | Welfare cabin with drying room           | 5DW   | 165.00 | 1  | 40  | fiveDayWeek    | 5
    prelims  | FENCE   | P | Anti-climb fence panels, hired           | 7DW   | 1.85   | 1  | 900 | sevenDayWeek   | 12
    prelims  | SKIP    | M | 8-yard skip, mixed waste                 | EACH  | 285.00 | 1  | 14
    ground   | GWGANG  | L | Groundworkers                            | HR    | 27.40  |    | 560
    ground   | DIGGER  | P | 13-tonne excavator with operator         | DAY   | 395.00 | 1  | 25  | days           | 5
    ground   | DUMPER  | P | 6-tonne swivel dumper                    | WD    | 58.00  | 1  | 30  | workDays       | 10
    ground   | TYPE1   | M | MOT type 1 sub-base                      | TONNE | 24.80  | 1  | 360
    ground   | CONC25  | M | Ready-mixed concrete C25/30              | M3    | 118.50 | 1  | 95
    ground   | MESH    | M | A193 reinforcing mesh, 4.8 m x 2.4 m     | SHEET | 42.60  | 1  | 70
    ground   | DRAIN   | M | 110 mm drainage pipe with fittings       | M     | 9.85   | 1  | 240
    brick    | FACING  | M | Facing bricks, red multi                 | THOU  | 685.00 | 1  | 28
    brick    | BLOCK   | M | Dense concrete blocks, 100 mm            | M2    | 14.20  | 1  | 520
    brick    | SAND    | M | Building sand, bulk bag                  | BAG   | 52.00  | 1  | 40
    brick    | BRICKWK | S | Bricklaying, labour only                 | M2    | 48.00  | 20 | 760
    brick    | SCAFF   | S | Scaffolding, erect, adapt and strike     | M2    | 16.75  | 20 | 900
    roof     | TRUSS   | M | Trussed rafters                          | EACH  | 96.00  | 1  | 64
    roof     | TILE    | M | Interlocking concrete tiles              | M2    | 19.75  | 1  | 410
    roof     | ROOFING | S | Felt, batten and tile, labour only       | M2    | 31.00  | 20 | 410
    roof     | CRANE   | P | 35-tonne mobile crane, contract lift     | DAY   | 940.00 | 1  | 3   | days           | 1
    services | ELEC    | S | Electrical installation                  | STAGE | 6400   | 20 | 6
    services | PLUMB   | S | Heating and plumbing                     | STAGE | 5850   | 20 | 6
    services | VENT    | S | Ventilation                              | STAGE | 2975   | 20 | 3
    finishes | JOINERS | L | Joiners, second fix                      | HR    | 29.10  |    | 380
    finishes | BOARD   | M | Plasterboard 12.5 mm                     | SHEET | 11.90  | 1  | 460
    finishes | FIREDR  | M | FD30 door set with ironmongery           | EACH  | 312.00 | 1  | 22
    finishes | INSUL   | M | Mineral wool, 100 mm                     | ROLL  | 28.75  | 5  | 90
    finishes | PLASTER | S | Plastering                               | M2    | 13.50  | 20 | 980
    finishes | DECOR   | S | Decoration                               | M2    | 7.20   | 20 | 980
    finishes | TOWER   | P | Alloy access tower                       | 30DM  | 210.00 | 1  | 3   | thirtyDayMonth | 1
    external | KERB    | M | Precast kerb, half battered              | EACH  | 7.95   | 1  | 260
    external | ASPHALT | S | Machine-laid surfacing                   | M2    | 24.60  | 20 | 640
    external | TURF    | M | Turf                                     | M2    | 3.85   | 0  | 300
    external | SIGNS   | S | Traffic management                       | DAY   | 480.00 | 20 | 10
    general  | GEN     | M | General materials                        | ITEM  | 0
    general  | LABOUR  | L | General labour                           | HR    | 24.60  |    | 60`,
  // Numbers are unique only within a type: 1058 is both a quoted job and day work for another customer.
  jobs: `
    1042 | quoted    | Abbotsmoor High     | won      | -238 | 74  | SWHITMORE | 2.4 | prelims ground brick roof services finishes external general
    1044 | quoted    | Bracken Rise Ph 1   | complete | -510 | -64 | DHEPWORTH | 3   | prelims ground brick roof services finishes external general
    1045 | quoted    | Horton St 3-17      | won      | -190 | 21  | SWHITMORE | 1.2 | prelims services finishes general
    1047 | quoted    | Foundry Sq Block A  | complete | -420 | -33 | SWHITMORE | 1.6 | prelims services finishes general
    1048 | quoted    | Foundry Sq Block B  | won      | -120 | 96  | SWHITMORE | 1.6 | prelims services finishes general
    1049 | quoted    | A6120 footway       | won      | -61  | 18  | DHEPWORTH | 0.9 | ground external general
    1051 | quoted    | St Hilda's roof     | won      | -45  | 30  | LOKAFOR   | 0.7 | prelims roof general
    1052 | quoted    | Riverside Lodge     | won      | -96  | 210 | SWHITMORE | 1.8 | prelims ground brick roof services finishes external general
    1054 | quoted    | Bracken Rise Ph 2   | won      | -33  | 340 | DHEPWORTH | 3.2 | prelims ground brick roof services finishes external general
    1055 | quoted    | Dewsbury Rd crossing | won     | -12  | 24  | DHEPWORTH | 0.4 | ground external general
    1056 | quoted    | Surgery extension   | won      | -75  | 62  | LOKAFOR   | 0.5 | prelims ground brick roof services finishes general
    1058 | quoted    | Middleton depot     | won      | -8   | 130 | SWHITMORE | 1.1 | prelims ground external general
    1059 | quoted    | Savile Green        | won      | 14   | 180 | LOKAFOR   | 1.4 | prelims services finishes general
    1060 | quoted    | Ridge Climbing Hall | won      |      |     | SWHITMORE | 1.5 | prelims ground brick roof services finishes
    1061 | quoted    | Stockeld Mill       | won      | 35   | 120 |           | 0.8 | prelims roof finishes
    1063 | quoted    | Mill Beck View      | declined |      |     | DHEPWORTH | 2   | prelims ground brick roof services finishes external
    1064 | quoted    | Ashdown Primary     | quote    | 60   | 200 | SWHITMORE | 1.3 | prelims ground brick roof services finishes external
    1065 | quoted    | Wheatley Court      | quote    | 42   | 160 | LOKAFOR   | 0.9 | prelims services finishes
    1066 | quoted    | Low Ings Farm       | quote    | 28   | 70  | DHEPWORTH | 0.6 | ground external
    1067 | quoted    | Oakwell Court       | quote    |      |     | SWHITMORE | 0.7 | prelims finishes services
    1068 | quoted    | Templegate House    | quote    | 90   | 150 | LOKAFOR   | 0.5 | services finishes
    1069 | quoted    | Keldfold play area  | quote    | 21   | 40  | DHEPWORTH | 0.2 | ground external
    1070 | quoted    | Stockeld bin store  | quote    |      |     |           | 0.1
    1071 | quoted    | Foundry Sq car park | quote    | 50   | 85  | SWHITMORE | 0.8 | ground external
    1058 | dayWork   | Kirk Lane wall      | won      | -4   | 3   | TBARKER   | 0.1
    1072 | dayWork   | Low Ings Farm       | won      | -16  | 12  | TBARKER   | 0.1
    1073 | dayWork   | A6120 footway       | complete | -70  | -58 | TBARKER   | 0.1
    5001 | minorWork | 18 Queens Drive     | won      | -9   | 5   | LOKAFOR   | 0.1 | finishes general
    5002 | minorWork | Reading Room        | won      | -20  | 2   | LOKAFOR   | 0.1 | services general
    5003 | minorWork | Surgery extension   | won      | -2   | 1   | LOKAFOR   | 0.1 | general
    5004 | minorWork | Bridge Avenue       | won      | -30  | 1   | LOKAFOR   | 0.2 | finishes services general
    5005 | minorWork | Horton St 3-17      | complete | -84  | -80 | LOKAFOR   | 0.1 | services
    5006 | minorWork | Oakwell Court       | won      | 3    | 6   |           | 0.1 | general
    5007 | minorWork | Stockeld bin store  | won      | -1   |     |           | 0.1
    5008 | minorWork |                     | won      | -100 | 265 | SWHITMORE | 0.3 | general`,
  extras: `
    1042 | quoted    | 1 | Extra drainage to the playing field                        | 1 | 0.4  | ground
    1042 | quoted    | 2 | Fire doors to the sports hall                              | 1 | 0.6  | finishes
    1042 | quoted    | 3 | Bicycle shelter                                            | 2 | 0.1  | ground brick
    1045 | quoted    | 1 | Replace rotten joists, flats 9 and 11                      | 1 | 0.2  | finishes
    1048 | quoted    | 1 | Comms room ventilation                                     | 1 | 0.3  | services
    1048 | quoted    | 2 | Second staircase, as agreed on site with the client's fire engineer | 2 | 0.2 | finishes
    1049 | quoted    | 1 | Soft ground at chainage 240                                | 1 | 0.3  | ground
    1052 | quoted    | 1 | Sensory garden                                             | 1 | 0.2  | external
    1052 | quoted    | 2 | Lift pit                                                   | 1 | 0.1  | ground
    1054 | quoted    | 1 | Plots 21 to 24: garages                                    | 1 | 0.4  | ground brick roof
    1056 | quoted    | 1 | Disabled access ramp                                       | 2 | 0.1  | ground
    1064 | quoted    | 1 | Option: solar panels                                       | 1 | 0.3  | services
    1058 | dayWork   | 1 | Clear fallen stone and make safe                           | 1 | 0.05 | ground general
    1058 | dayWork   | 2 | Rebuild 6 m of wall                                        | 1 | 0.1  | brick general
    1072 | dayWork   | 1 | Track repairs after the flood                              | 1 | 0.1  | ground general
    1073 | dayWork   | 1 | Night-time closure                                         | 1 | 0.2  | external`,
  taskLists: `
    8001 | 1042 | quoted
    8002 | 1052 | quoted
    8003 | 1064 | quoted
    8004 | 1066 | quoted
    8005 | 1058 | dayWork
    8006 | 5001 | minorWork`,
  programme: `
    1     | section | Enabling works                       | 0  | 14  |
    1.1   | task    | Site set-up and welfare cabins       | 0  | 3   |
    1.2   | task    | Service diversions                   | 2  | 9   | Water first, then gas. / Both need a permit to dig.
    1.3   | task    | Strip out and <soft> demolition      | 3  | 12  |
    1.4   | task    | Neighbours' condition survey         | 0  | 2   | Photos of every wall, with dates.
    2     | section | Groundworks                          | 12 | 38  |
    2.1   | section | Drainage                             | 12 | 26  |
    2.1.1 | task    | Foul drain to manhole 4              | 12 | 18  |
    2.1.2 | task    | Surface water & attenuation tank     | 16 | 24  |
    2.1.3 | task    | Air test, witnessed by the inspector | 24 | 26  |
    2.2   | task    | Reduced level dig                    | 14 | 22  |
    2.3   | task    | Foundations and slab                 | 22 | 36  |
    3     | section | Structure and envelope               | 34 | 68  |
    3.1   | task    | Steel frame                          | 34 | 44  |
    3.2   | task    | Brickwork to plate                   | 42 | 56  |
    3.3   | task    | Roof structure and coverings         | 50 | 64  |
    3.4   | task    | Windows and external doors           | 58 | 68  |
    4     | section | Fit-out                              | 62 | 94  |
    4.1   | task    | First fix, mechanical and electrical | 62 | 74  |
    4.2   | task    | Plastering and screeds               | 70 | 80  |
    4.3   | task    | Second fix and decoration            | 78 | 94  |
    4.4   | task    | Client's own signs                   |    |     | Not before the planners have agreed to them.
    5     | section | Handover                             | 92 | 100 |
    5.1   | task    | Snagging                             | 92 | 98  |
    5.2   | task    | Operation and maintenance manuals    | 90 | 100 |
    6     | section | Variations to come                   |    |     |
    7     | weekly  | Site progress meeting                | 0  | 100 | Bring the look-ahead for three weeks.`,
} satisfies Partial<CompanyTables>;
