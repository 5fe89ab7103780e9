import type { CompanyTables } from './company-tables.ts';

/** The group's joinery shop: stairs, windows and shop fronts. */
export const joinery: CompanyTables = {
  suppliers: `
    BOROGLAS | Boroughbridge Glass              | cut@boroughbridgeglass.example  | YO51 9NW | 1
    CASHACC
    COATINGS | Colne Valley Coatings Ltd        | spray@colnecoatings.example     | HD7 5QT  | 20 | reverse charge
    EBORHARD | Ebor Hardwoods                   | yard@eborhardwoods.example      | YO30 4WT | 1
    FARNLEY  | Farnley Doors and Ironmongery    | counter@farnleydoors.example    | LS12 5HU | 1
    FITRIGHT | FitRight Joinery Installers      | diary@fitright.example          | BD18 3JN | 20 | reverse charge
    HOLROYD  | Holroyd Timber and Truss         | softwood@holroydtimber.example  | HX5 9JP  | 1
    MACHSERV | Machine Knife and Saw Service    |                                 | LS9 8AJ  | 1
    PALLETCO | Parkin Pallet Deliveries         | bookings@parkinpallets.example  | WF10 5PG | 1
    SHEETMAT | Sheet Materials Direct (Leeds)   | orders@sheetmaterials.example   | LS10 1RT | 1
    VANHIRE  | Hunslet Van Hire                 | desk@hunsletvans.invalid        | LS10 2JU | 1`,
  customers: `
    ALDCONST | Aldercote Construction Ltd | subcontracts@aldercote.example | LS10 1NA | 20 | reverse charge | 0113 496 0100 | Sarah Whitmore | 1 Aldercote Yard, Hunslet, Leeds
    BLUEDOOR | The Blue Door Bakery       | hello@bluedoorbakery.example   | HG1 2RN  | 1  | | 01632 960611 | Maisie Tuke | 9 Cheltenham Row, Harrogate, North Yorkshire
    GILLCOTE | Gillcote Estate            | office@gillcote.example        | BD23 6DA | 1  | | 01632 960642 | Estate Office | Gillcote Hall, Bolton Road, Skipton, North Yorkshire
    NEWSOME  | Dr A. Newsome              | anewsome@mail.example          | YO23 1BW | 0  | | 07700 900145 | Anna Newsome | 44 Bishop's Terrace, York`,
  sites: `
    Riverside Lodge    | ALDCONST | LS29 0QG | Leeds Road, Burley in Wharfedale, Ilkley
    Foundry Sq Block B | ALDCONST | LS11 5WD | Block B, Foundry Square, Leeds
    Blue Door shop     | BLUEDOOR | HG1 2RN  | 9 Cheltenham Row, Harrogate, North Yorkshire
    Gillcote Hall      | GILLCOTE | BD23 6DA | Gillcote Hall, Bolton Road, Skipton, North Yorkshire
    Gillcote cottages  | GILLCOTE | BD23 6DB | 1 to 6 Beck Row, Skipton, North Yorkshire
    Bishop's Terrace   | NEWSOME  | YO23 1BW | 44 Bishop's Terrace, York`,
  costItems: `
    shop    | SHOP   | L | Bench joinery                     | HR    | 28.50 |    | 180
    shop    | MACHINE | W | Machine shop time                | HR    | 36.00 |    | 70
    shop    | SOFTWD | M | Planed redwood, joinery grade     | M     | 4.35  | 1  | 420
    shop    | MDF    | M | Moisture-resistant MDF, 18 mm     | SHEET | 38.20 | 1  | 24
    oak     | OAK    | M | European oak, kiln dried          | M     | 21.60 | 1  | 160
    glass   | DGU    | M | Double-glazed units, made to size | EACH  | 84.00 | 1  | 32
    glass   | PUTTY  | M | Glazing compound                  | KG    | 6.10  | 1  | 25
    finish  | LACQUR | M | Lacquer, satin                    | LITRE | 17.90 | 1  | 40
    finish  | IRONMG | M | Ironmongery                       | PACK  | 46.50 | 1  | 32
    fitting | FITTER | L | Fitting on site                   | HR    | 31.00 |    | 90
    fitting | VAN    | M | Long-wheelbase van, hired         | DAY   | 72.00 | 1  | 8   | days | 1`,
  jobs: `
    309 | quoted | Gillcote Hall      | complete | -300 | -210 | CLAMB  | 0.8 | shop glass finish
    318 | quoted | Riverside Lodge    | won      | -40 | 60  | JROEBUCK | 1.5 | shop oak finish fitting
    321 | quoted | Foundry Sq Block B | won      | -25 | 45  | JROEBUCK | 2   | shop finish fitting
    322 | quoted | Gillcote Hall      | won      | -60 | 15  | JROEBUCK | 1   | shop glass finish fitting
    324 | quoted | Blue Door shop     | won      | -6  | 20  | CLAMB    | 0.4 | shop oak glass finish fitting
    325 | quoted | Bishop's Terrace   | won      | 10  | 40  | CLAMB    | 0.3 | shop glass finish
    326 | quoted | Gillcote cottages  | quote    | 40  | 130 | JROEBUCK | 1.8 | shop glass finish fitting
    327 | quoted | Bishop's Terrace   | quote    |     |     |          | 0.2 | shop oak`,
  extras: `
    318 | quoted | 1 | Curved handrail       | 1 | 0.2 | shop oak
    322 | quoted | 1 | Shutters, first floor | 1 | 0.3 | shop finish`,
  opportunities: `
    41 | Oak staircase           | NEWSOME  | Bishop's Terrace | PRICING | HOT  | CLAMB    | 8400  | 35 | 5  | 12 | 30 | Recommendation |
    42 | Sash windows, 6 cottages | GILLCOTE | Gillcote cottages | TENDER | WARM | JROEBUCK | 31200 | 28 | -4 | 10 | 40 | Telephone     | | quote q 326
    43 | Bakery counter          | BLUEDOOR | Blue Door shop   | VISIT   | WARM | CLAMB    | 5600  | 30 | 8  |    |    | E-mail         |`,
  taskLists: `
    8101 | 318 | quoted
    8102 | 326 | quoted`,
  programme: `
    1   | section | Workshop                     | 0  | 70  |
    1.1 | task    | Measure on site              | 0  | 10  |
    1.2 | task    | Setting out and cutting list | 8  | 20  |
    1.3 | task    | Machining                    | 18 | 45  |
    1.4 | task    | Assembly and finish          | 40 | 70  |
    2   | section | Site                         | 65 | 100 |
    2.1 | task    | Delivery                     | 68 | 72  |
    2.2 | task    | Fitting                      | 70 | 100 |`,
  employees: `
    SWHITMORE | Sarah Whitmore  | L | SHOP    | 34.50 | monthly
    JROEBUCK  | Jim Roebuck     | L | SHOP    | 30.00 | monthly
    CLAMB     | Caroline Lamb   | L | SHOP    | 28.50 | monthly
    DFENTIMAN | Dave Fentiman   | W | MACHINE | 26.00 | monthly
    MWOJCIK   | Marta Wojcik    | L | FITTER  | 27.50 | monthly
    SOLDROYD  | Stan Oldroyd    | L | FITTER  | 27.50 | on hold`,
  payCodes: `
    10 | Workshop hours |     | yes | yes | x1
    11 | Site hours     |     | yes | yes | x1.1
    12 | Overtime       |     | yes | yes | x1.5`,
  orders: `
    771 | EBORHARD | 318 | -12 | 2  | Handrail
    774 | BOROGLAS | 324 | -5  | 4  | Shop front
    775 | SHEETMAT | 322 | -30 | -9 |            | | invoiced`,
  orderLines: `
    771 | 318 | OAK    | 90 | 60
    774 | 324 | DGU    | 6  | 0
    774 | 324 | PUTTY  | 4  | 0
    775 | 322 | MDF    | 18 | 18`,
  plantOnHire: '',
  plantOnHireLines: '',
  approvals: 'purchaseOrder | 774 | JROEBUCK | -4 | New supplier | SWHITMORE',
  approvalLines: '',
};
