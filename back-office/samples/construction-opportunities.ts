/** The contractor's opportunities, with the columns that `CompanyTables` describes. */
export const constructionOpportunities = `
  812 | Sports hall, phase 2          | ABBOTSMR | Abbotsmoor High    | PRICING | HOT  | SWHITMORE | 412000   | 12.5 | 6  | 20 | 45  | Telephone      | Wants prices for a sprung floor and for vinyl. | tasks 8301
  813 | Ashdown Primary classrooms    | ABBOTSMR | Ashdown Primary    | TENDER  | WARM | SWHITMORE | 268500.4 | 10   | -3 | 11 | 30  | Tender portal  | Sent with the drawings of March.               | quote q 1064
  814 | Bracken Rise Ph 3             | BRACKEN  | Bracken Rise Ph 2  | VISIT   | HOT  | DHEPWORTH | 1240000  | 9    | 14 | 40 | 75  | Recommendation |
  815 | Bracken Rise Ph 3, no garages | BRACKEN  | Bracken Rise Ph 2  | VISIT   | WARM | DHEPWORTH | 1105000  | 9    | 14 | 40 | 75  | Recommendation | For comparison only.                           | copy of 814, excluded
  816 | Wheatley Court lifts          | GREYSTON | Wheatley Court     | TENDER  | WARM | LOKAFOR   | 96400    | 15   | -9 | 2  | 21  | Tender portal  |                                                | quote q 1065
  817 | Farm road                     | ELLERBY  | Low Ings Farm      | FINAL   | HOT  | DHEPWORTH | 58200    | 14   | -20 | -2 | 5  | Telephone      | Only before the harvest.                       | quote q 1066
  818 | Surgery car park              | CALVERLY | Surgery extension  | ENQUIRY | COLD | LOKAFOR   |          | 0    |    |    |     | Telephone      | Dr Obi will call again.
  819 | Loft conversion               | Mrs P. Atkinson |             | ENQUIRY | WARM | LOKAFOR   | 0        | 0    | 3  |    |     | Board on site  | <b>Side entrance</b> only, mind the dog.
  820 | Village hall roof             | KELDFOLD | Reading Room       | PRICING | WARM | LOKAFOR   | 38750    | 18   | 4  | 35 | 60  | E-mail         |
  821 | Depot resurfacing             | MIDDLETN | Middleton depot    | TENDER  | COLD | DHEPWORTH | 72300    | 8    | -14 | 6 | 28  | E-mail         |
  822 | Vets' car park                | OAKWELL  | Oakwell Court      | PRICING | HOLD | SWHITMORE | 44100    | 12   |    |    | 90  | Recommendation | Waits for planning.
  823 | Parish rooms                  | TEMPLEGT | Templegate House   | VISIT   | WARM | LOKAFOR   | 61500    | 16   | 9  | 30 | 55  | E-mail         |
  824 | Care home wing                | WHARFBNK | Riverside Lodge    | FINAL   | HOT  | SWHITMORE | 786000   | 11   | -60 | -31 | -5 | Tender portal | Began as a lounge for eight.                   | complete WON, quote q 1052 1052
  825 | Climbing hall café            | HALLAMSH | Ridge Climbing Hall | FINAL  | COLD | SWHITMORE | 83000    | 14   | -75 | -40 | -20 | E-mail       |                                                | complete PRICE
  826 | Storage units                 | COLDCALL |                    | OLDLIST | COLD |           | 150000   | 10   |    |    |     |                | Its stage is no longer in use.`;
