import type { CompanyTables } from './company-tables.ts';
import { constructionJobs } from './construction-jobs.ts';
import { constructionOpportunities } from './construction-opportunities.ts';

/** A general contractor in Leeds: schools, homes, roads and repairs. */
export const construction: CompanyTables = {
  suppliers: `
    AIREHIRE | Airedale Plant Hire Ltd                 | hire@airedaleplant.example         | LS9 0PX  | 1
    AIREREC  | Airedale Recycling and Skips            | skips@airedalerecycling.example    | BD4 7TJ  | 1
    ASHWORTH | Ashworth & Daughters Builders Merchants | trade@ashworthmerchants.example    | LS12 2QF | 1
    BARKSTON | Barkston Brick Company                  | orders@barkstonbrick.example       | LS25 5QN | 1
    BEECROFT | Beecroft Electrical Contractors Ltd     | office@beecroftelectrical.example  | WF2 7AL  | 20 | reverse charge
    BRAMCRN  | Bramley Crane Hire                      | lifts@bramleycranes.example        | LS13 4EN | 1
    CALDERAG | Calder Aggregates Ltd                   | weighbridge@calderaggregates.example | WF4 5HX | 1
    CALDERCO | Calder Concrete (Readymix)              | shout@calderconcrete.example       | WF12 9BS | 1
    CLAYTON  | Clayton Drainage Supplies               | sales@claytondrainage.example      | BD14 6QB | 1
    CRAGEND  | Crag End Quarries                       | orders@cragendquarries.invalid     | HG3 4DA  | 1
    DALESAFE | Dalesafe Traffic Management             | permits@dalesafe.example           | HD6 4AH  | 20 | reverse charge
    DRYSTONE | P. Metcalfe, Dry Stone Walling          |                                    | BD23 5JA | 0
    ELMETRF  | Elmet Roofing Services Ltd              | jobs@elmetroofing.example          | LS26 8QT | 20 | reverse charge
    FARNLEY  | Farnley Doors and Ironmongery           | counter@farnleydoors.example       | LS12 5HU | 1
    FLETCHER | Fletcher's Fixings                      | hello@fletchersfixings.example     |          | 1
    GLEDHILL | Gledhill Bricklaying                    | gledhillbricks@mail.example        | HX3 7LE  | 20 | reverse charge
    GREENACR | Greenacre Turf and Topsoil              | turf@greenacreturf.example         | YO26 8BP | 1
    HAREHILL | Harehills Glass and Glazing             | quotes@harehillsglass.example      | LS8 5PQ  | 20 | reverse charge
    HEATONPL | Heaton Plumbing and Heating Ltd         | office@heatonplumbing.example      | BD9 4JR  | 20 | reverse charge
    HOLROYD  | Holroyd Timber and Truss                | trusses@holroydtimber.example      | HX5 9JP  | 1
    INSULYRK | Insul-York Insulation                   | orders@insulyork.example           | YO19 5GH | 5
    JOINERYC | Aldercote Joinery Ltd                   | workshop@aldercote.example         | LS10 1NB | 1
    KIRKGAS  | Kirkgate Gas and Welding Supplies       | cylinders@kirkgategas.example      | WF1 5DL  | 1
    KIRKSCAF | Kirkstall Scaffolding Ltd               | yard@kirkstallscaffolding.example  | LS4 2AH  | 20 | reverse charge
    LINTONPP | Linton Plaster and Partitions           | site@lintonplaster.example         | LS22 4HJ | 20 | reverse charge
    MARSDEN  | Marsden Steel Fabrications Ltd          | drawings@marsdensteel.example      | HD7 6BP  | 20 | reverse charge
    MOORTOWN | Moortown Tool Hire                      | moortown@toolhire.example          | LS17 6LD | 1
    NIDDERD  | Nidderdale Precast Products             | despatch@nidderdaleprecast.example | HG3 5NR  | 1
    NORTHPPE | Northern Workwear and PPE               | orders@northernworkwear.example    | S60 1FE  | 1
    OTLEYASP | Otley Asphalt and Surfacing             | surfacing@otleyasphalt.example     | LS21 3DD | 20 | reverse charge
    PAINTPOT | The Paint Pot (Trade)                   | trade@thepaintpot.example          | LS6 3AA  | 1
    PENNBLOC | Pennine Block and Kerb                  | sales@pennineblock.example         | OL14 6LX | 1
    PUDSEYFE | Pudsey Fencing Centre                   | pudsey@fencingcentre.example       | LS28 7XB | 1
    RIBBLESL | Ribblesdale Slate and Tile              | orders@ribblesdaleslate.example    | BD24 0LP | 1
    ROTHWELL | Rothwell Aggregates and Recycled Materials of Yorkshire Ltd | loads@rothwellagg.example | LS26 0SF | 1
    SHIPLEYF | Shipley Fuels                           | bunkering@shipleyfuels.example     | BD17 7AX | 5
    SPENDECO | Spen Valley Decorators                  | info@spendecorators.example        | WF15 6QH | 20 | reverse charge
    SURVEYLS | Whinmoor Land Surveys                   | setting-out@whinmoorsurveys.example | LS14 2BS | 1
    TADCVENT | Tadcaster Ventilation Ltd               | projects@tadcastervent.example     | LS24 9JF | 20 | reverse charge
    THACKRAY | Thackray Welfare Cabins                 | cabins@thackraywelfare.example     | WF6 1TN  | 1
    WASHBURN | Washburn Groundworks Ltd                | office@washburngroundworks.example | LS21 2NP | 20 | reverse charge
    WETHERBY | Wetherby Water Services                 | connections@wetherbywater.example  | LS22 7SU | 0`,
  customers: `
    ABBOTSMR | Abbotsmoor Academy Trust         | estates@abbotsmoor.example       | LS18 4QT | 1 | | 0113 496 0142 | Janet Illingworth | Abbots Lane, Horsforth, Leeds
    BRACKEN  | Brackenhill Homes Ltd            | build@brackenhill.example        | BD16 2SX | 0 | reverse charge | 01632 960117 | Simon Firth | Beck House, Mill Street, Bingley
    CALVERLY | Calverley Lane Surgery           | practice@calverleylane.example   | LS13 1NP | 1 | | 0113 496 0177 | Dr Amara Obi | 214 Calverley Lane, Leeds
    COLDCALL | Coldharbour Storage              |                                  |          | 1 | | 01632 960455
    ELLERBY  | Ellerby Brothers Farms           | ellerbyfarms@mail.example        | LS24 9TB | 1 | | 07700 900321 | Ruth Ellerby | Low Ings Farm, Ulleskelf, Tadcaster, North Yorkshire
    FOUNDRY  | Foundry Square Estates Ltd       | lettings@foundrysquare.example   | LS11 5WD | 1 | reverse charge | 0113 496 0830 | Marcus Bell | Foundry Square, Holbeck, Leeds
    GREYSTON | Greystones Housing Association   | repairs@greystones.example       | HX1 5ER  | 5 | | 01632 960214 | Nadia Hussain | 3 Horton Street, Halifax
    HALLAMSH | Hallam Ridge Leisure             | projects@hallamridge.example     | S10 3GW  | 1 | | 0114 496 0226 | Pete Drabble | Ridge Road, Sheffield
    KELDFOLD | Keldfold Parish Council          | clerk@keldfold-pc.example        | HG4 3QT  | 1 | | 01632 960388 | Mrs E. Thwaite | The Reading Room, Keldfold, Ripon, North Yorkshire
    WHARFEAC | Wharfe and Aire Council          | highways@wharfeandaire.example   | LS20 9AT | 1 | | 0113 496 0001 | Highways Desk | Civic Hall, Otley Road, Guiseley
    MIDDLETN | Middleton Freight                | yard@middletonfreight.example    | LS27 0LB | 1 | | 0113 496 0419 | Greg Sunderland | Unit 9, Gildersome Way, Morley
    OAKWELL  | Oakwell Veterinary Group         | facilities@oakwellvets.example   | WF17 9JH | 1 | | 01632 960502 | Claire Womersley | Oakwell Court, Birstall, Batley
    RAMSGILL | Mr and Mrs Ramsgill              | d.ramsgill@mail.example          | LS29 8TR | 1 | | 07700 900876 | David Ramsgill | 18 Queens Drive, Ilkley
    STOCKELD | Stockeld Mill Apartments (Management Company) Ltd | agent@stockeldmill.example | LS22 6DE | 1 | | 01632 960733 | Harriet Lund | Stockeld Mill, Wharfe Lane, Wetherby
    TEMPLEGT | Templegate Church of England Diocese | property@templegate.example  | WF1 3QP  | 0 | | 01632 960845 | Canon Josie Ward | 12 Wood Street, Wakefield
    WHARFBNK | Wharfbank Care Homes             | maintenance@wharfbank.example    | LS21 1BG | 0 | | 0113 496 0655 | Olu Adeyemi | Bridge Avenue, Otley`,
  sites: `
    Abbotsmoor High        | ABBOTSMR | LS18 4QT | Abbots Lane, Horsforth, Leeds
    Ashdown Primary        | ABBOTSMR | LS16 7RX | Ashdown Road, Adel, Leeds
    St Wilfrid's School    | ABBOTSMR | LS19 6BN | Harper Lane, Yeadon, Leeds
    Bracken Rise Ph 1      | BRACKEN  | BD16 4LP | Bracken Rise, Lady Lane, Bingley
    Bracken Rise Ph 2      | BRACKEN  | BD16 4LP | Bracken Rise, Lady Lane, Bingley
    Mill Beck View         | BRACKEN  | BD20 5RZ | Mill Beck View, Silsden, Keighley
    Surgery extension      | CALVERLY | LS13 1NP | 214 Calverley Lane, Leeds
    Low Ings Farm          | ELLERBY  | LS24 9TB | Low Ings Farm, Ulleskelf, Tadcaster, North Yorkshire
    Foundry Sq Block A     | FOUNDRY  | LS11 5WD | Block A, Foundry Square, Leeds
    Foundry Sq Block B     | FOUNDRY  | LS11 5WD | Block B, Foundry Square, Leeds
    Foundry Sq car park    | FOUNDRY  | LS11 5WE | Foundry Square, Holbeck, Leeds
    Horton St 3-17         | GREYSTON | HX1 5ER  | 3 to 17 Horton Street, Halifax
    Savile Green           | GREYSTON | HX1 2PD  | Savile Green, Savile Park, Halifax
    Wheatley Court         | GREYSTON | HX3 5AE  | Wheatley Court, Wheatley Road, Halifax
    Ridge Climbing Hall    | HALLAMSH | S10 3GW  | Ridge Road, Sheffield
    Reading Room           | KELDFOLD | HG4 3QT  | The Reading Room, Keldfold, Ripon, North Yorkshire
    Keldfold play area     | KELDFOLD | HG4 3QS  | Back Lane, Keldfold, Ripon, North Yorkshire
    A6120 footway          | WHARFEAC | LS14 5HQ | Ring Road, Seacroft, Leeds
    Dewsbury Rd crossing   | WHARFEAC | LS11 7DF | Dewsbury Road, Beeston, Leeds
    Kirk Lane wall         | WHARFEAC | LS19 7LX | Kirk Lane, Yeadon, Leeds
    Middleton depot        | MIDDLETN | LS27 0LB | Unit 9, Gildersome Way, Morley
    Oakwell Court          | OAKWELL  | WF17 9JH | Oakwell Court, Birstall, Batley
    18 Queens Drive        | RAMSGILL | LS29 8TR | 18 Queens Drive, Ilkley
    Stockeld Mill          | STOCKELD | LS22 6DE | Stockeld Mill, Wharfe Lane, Wetherby
    Stockeld bin store     | STOCKELD | LS22 6DF | Wharfe Lane, Wetherby
    St Hilda's roof        | TEMPLEGT | WF4 6PB  | St Hilda's Church, Church Hill, Crigglestone, Wakefield
    Templegate House       | TEMPLEGT | WF1 3QP  | 12 Wood Street, Wakefield
    Bridge Avenue          | WHARFBNK | LS21 1BG | Bridge Avenue, Otley
    Riverside Lodge        | WHARFBNK | LS29 0QG | Leeds Road, Burley in Wharfedale, Ilkley`,
  ...constructionJobs,
  opportunities: constructionOpportunities,
  employees: `
    SWHITMORE | Sarah Whitmore     | L | SITEMAN | 34.50 | weekly
    DHEPWORTH | Daniel Hepworth    | L | SITEMAN | 34.50 | weekly
    LOKAFOR   | Lucy Okafor        | L | SITEMAN | 32.00 | weekly
    TBARKER   | Tom Barker         | L | GWGANG  | 27.40 | weekly
    PNAIR     | Priya Nair         | L | SITEMAN | 21.75 | weekly
    KMARSH    | Kevin Marsh        | L | GWGANG  | 24.60 | on hold
    AACKROYD  | Alan Ackroyd       | L | GWGANG  | 24.60 | weekly
    BSTOTT    | Ben Stott          | L | GWGANG  | 23.10 | weekly
    CDEWHIRST | Callum Dewhirst    | L | LABOUR  | 15.80 | weekly
    DKOWALSKI | Dariusz Kowalski   | L | GWGANG  | 26.20 | weekly
    EFAIRBURN | Ellie Fairburn     | L | JOINERS | 16.40 | weekly
    FHUSSAIN  | Faisal Hussain     | L | JOINERS | 27.90 | weekly
    GSUGDEN   | Gary Sugden        | L | GWGANG  | 25.30 | weekly
    HPICKLES  | Harry Pickles      | L | LABOUR  | 18.20 | weekly
    IMORRISON | Iain Morrison      | L | JOINERS | 29.10 | weekly
    JTHRELFAL | Jade Threlfall     | L | LABOUR  | 18.20 | weekly
    KBOOTHROY | Karl Boothroyd     | L | GWGANG  | 26.20 | weekly
    LIONESCU  | Luca Ionescu       | L | LABOUR  | 19.50 | self-employed
    MGARSIDE  | Mick Garside       | L | GWGANG  | 31.00 | self-employed
    NWORSNOP  | Neil Worsnop       | L | JOINERS | 28.40 | weekly
    OADEBAYO  | Ola Adebayo        | L | LABOUR  | 18.20 | weekly
    PHOLDSWRT | Paul Holdsworth    | L | GWGANG  | 27.40 | weekly
    RCRABTREE | Ryan Crabtree      | L | JOINERS | 28.40 | weekly
    SBIRKS    | Shaun Birks        | L | LABOUR  | 19.50 | self-employed
    TMURGATRO | Terry Murgatroyd   | L | GWGANG  | 29.00 | weekly
    VPATEL    | Vikram Patel       | L | JOINERS | 28.40 | weekly
    WSYKES    | Wayne Sykes        | L | LABOUR  | 18.20 | on hold`,
  payCodes: `
    1 | Basic hours             |     | yes | yes | x1
    2 | Overtime, time and half |     | yes | yes | x1.5
    3 | Overtime, double time   |     | yes | yes | x2
    4 | Travelling time         |     | yes | yes | x0.75
    5 | Tool allowance          |     |     |     | 3.5
    6 | Lodging allowance       |     |     |     | 45
    5 | Tool loan               | yes |     |     | 10
    7 | Union subscription      | yes |     |     | 4.2`,
  // Includes plant for every hire period, partial and excess deliveries, and orders for two jobs.
  orders: `
    4263 | CALDERAG | 1042 | -64 | -50 | Playing field    |           | invoiced
    4268 | PENNBLOC | 1052 | -58 | -44 |                  |           | invoiced
    4271 | AIREHIRE | 1042 | -40 | 10  | Gate 2, ask for Tom
    4274 | HOLROYD  | 1054 | -33 | -12 | Plots 1 to 6
    4275 | BARKSTON | 1054 | -32 | -6  | Plots 1 to 6
    4277 | CALDERCO | 1042 | -30 | 1   | Ring an hour ahead
    4279 | PENNBLOC | 1042 | -28 | 2   | Plinth
    4280 | ASHWORTH | 1048 | -28 | -7  |
    4282 | THACKRAY | 1052 | -26 | -20 | Welfare
    4283 | CLAYTON  | 1054 | -25 | 3   | Phase 2 spine road
    4285 | CALDERAG | 1049 | -24 | 0   | Chainage 0 to 240
    4286 | NIDDERD  | 1055 | -22 | 5   | Night delivery
    4288 | RIBBLESL | 1051 | -21 | 4   | Church car park
    4289 | BRAMCRN  | 1051 | -20 | 6   | Lift plan to follow
    4291 | MOORTOWN | 1045 | -18 | -4  | Flats 3 to 17
    4293 | FARNLEY  | 1048 | -16 | 8   | Block B, level 2
    4294 | INSULYRK | 1048 | -15 | 9   | Block B, level 2
    4296 | ASHWORTH | 1056 | -14 | 2   | Surgery
    4297 | AIREREC  | 1052 | -13 | 0   | Swap on the day
    4299 | GREENACR | 1042 | -11 | 20  |                  | unchecked
    4301 | AIREHIRE | 1054 | -9  | 1   | Bracken Rise
    4303 | ROTHWELL | 1058 | -7  | 1   | Yard
    4305 | FLETCHER | 1045 | -5  | 3   | Flat 9           | unchecked
    4307 | CALDERCO | 1056 | -3  | 2   | Ramp
    4309 | HOLROYD  | 1052 | -2  | 12  | Lodge, east wing | unchecked
    4310 | PUDSEYFE | 1055 | -1  | 7   |                  | unchecked`,
  orderLines: `
    4263 | 1042 | TYPE1  | 180 | 180
    4268 | 1052 | KERB   | 120 | 120
    4271 | 1042 | DIGGER | 10  | 0
    4271 | 1042 | DUMPER | 20  | 0
    4271 | 1042 | CABIN  | 15  | 0
    4271 | 1042 | FENCE  | 240 | 120
    4271 | 1042 | TOWER  | 2   | 0
    4274 | 1054 | TRUSS  | 72  | 72
    4275 | 1054 | FACING | 24  | 24.5
    4275 | 1054 | SAND   | 12  | 12
    4277 | 1042 | CONC25 | 46.5 | 18
    4277 | 1042 | MESH   | 30  | 34
    4279 | 1042 | BLOCK  | 120 | 40
    4279 | 1042 | SAND   | 8   | 0
    4280 | 1048 | BOARD  | 160 | 160
    4282 | 1052 | CABIN  | 30  | 15
    4283 | 1054 | DRAIN  | 210 | 96
    4285 | 1049 | TYPE1  | 90  | 0
    4285 | 1055 | TYPE1  | 40  | 0
    4286 | 1055 | KERB   | 85  | 20
    4288 | 1051 | TILE   | 260 | 130
    4289 | 1051 | CRANE  | 1   | 0
    4291 | 1045 | TOWER  | 3   | 3
    4293 | 1048 | FIREDR | 14  | 6
    4294 | 1048 | INSUL  | 60  | 0
    4296 | 1056 | BOARD  | 90  | 30
    4296 | 1045 | BOARD  | 40  | 0
    4296 | 1056 | GEN    | 1   | 0
    4297 | 1052 | SKIP   | 4   | 1
    4299 | 1042 | TURF   | 300 | 0
    4301 | 1054 | DIGGER | 15  | 5
    4301 | 1054 | DUMPER | 30  | 0
    4303 | 1058 | TYPE1  | 60  | 20
    4305 | 1045 | FIREDR | 2   | 0
    4307 | 1056 | CONC25 | 6   | 0
    4307 | 1056 | MESH   | 8   | 0
    4309 | 1052 | TRUSS  | 38  | 0
    4310 | 1055 | KERB   | 12  | 0`,
  plantOnHire: `
    AH-20417  | 4271 | -36 | Gate 2       | Keys in the cabin safe
    AH-20466  | 4271 | -29 | Gate 2
    AH-20502  | 4271 | -22 |              | One panel bent when it came | query
    TH/88120  | 4282 | -24 | Welfare
    MT-5531   | 4291 | -17 | Flats 3 to 9
    MT-5540   | 4291 | -12 | Flats 11 to 17
    AH-20588  | 4301 | -8  |              | Tank was empty on arrival | query
    AH-20591  | 4301 | -7  | Bracken Rise
    AH-20611  | 4301 | -2  | Bracken Rise`,
  plantOnHireLines: `
    AH-20417  | DIGGER | 1   | -36 | 13T-07
    AH-20417  | DUMPER | 2   | -36 | D6-11, D6-14
    AH-20466  | CABIN  | 3   | -29 |
    AH-20502  | FENCE  | 120 | -22 |
    AH-20502  | TOWER  | 1   | -21 | T-3
    TH/88120  | CABIN  | 2   | -24 | WC 19, WC 20
    MT-5531   | TOWER  | 2   | -17 |
    MT-5540   | TOWER  | 1   | -12 | AT-204
    AH-20588  | DIGGER | 2   | -8  | 13T-02, 13T-09
    AH-20591  | DUMPER | 1   | -7  |
    AH-20611  | DUMPER | 3   | -2  |`,
  // Includes every kind of document, a rejected order and one for two jobs.
  approvals: `
    purchaseOrder | 4271    | DHEPWORTH | -6  | Over £1,000               | SWHITMORE
    purchaseOrder | 4296    | DHEPWORTH | -5  | For two jobs              | SWHITMORE
    purchaseOrder | 4299    | TBARKER   | -11 | Not checked               | DHEPWORTH: Approved, SWHITMORE
    purchaseOrder | 4305    | LOKAFOR   | -5  | Not checked               | SWHITMORE, DHEPWORTH
    purchaseOrder | 4309    | SWHITMORE | -2  | Over £1,000               | DHEPWORTH: Approved
    purchaseOrder | 4310    | SWHITMORE | -1  |                           | DHEPWORTH: Rejected: We have kerbs left at Seacroft
    worksOrder    | WO2107  | LOKAFOR   | -3  | Emergency works           | SWHITMORE            | HEATONPL | 5002 | Boiler out
    timeSheet     | TS11830 | TBARKER   | -2  | Hours beyond the estimate | SWHITMORE, DHEPWORTH |          | 1042 | Week 36
    invoice       | AIR/771 | LOKAFOR   | -9  | Dearer than ordered       | DHEPWORTH: Checked, SWHITMORE | AIREHIRE | 1042 | August hire
    invoice       | GB-0093 | LOKAFOR   | -4  |                           | SWHITMORE            | GLEDHILL | 1054 | Plots 1 to 6
    certificate   | CERT-12 | LOKAFOR   | -7  | Over the budget           | SWHITMORE            | WASHBURN | 1052 | Certificate 12
    creditNote    | CN-4471 | LOKAFOR   | -8  |                           | SWHITMORE            | ASHWORTH | 1048 | Broken boards
    returnNote    | RN-0218 | TBARKER   | -1  | Not in the order          | SWHITMORE            | CALDERCO | 1042 | Wrong mix`,
  approvalLines: `
    WO2107  | Replace boiler and flue           | S | 1    | STAGE | 2950   | 1    | 2600   | 1    | 0    | 0
    WO2107  | Make good the plaster             | M | 12   | M2    | 13.5   | 0    | 0      | 12   | 0    | 0
    TS11830 | Groundworkers, drainage           | L | 38.5 | HR    | 27.4   | 560  | 27.4   | 572  | 0    | 0
    TS11830 | Overtime, Saturday                | L | 6    | HR    | 41.1   | 560  | 27.4   | 572  | 0    | 0
    AIR/771 | 13-tonne excavator with operator  | P | 12   | DAY   | 410    | 10   | 395    | 12   | 4271 | 0
    AIR/771 | 6-tonne swivel dumper             | P | 20   | WD    | 58     | 20   | 58     | 20   | 4271 | 0
    GB-0093 | Bricklaying, plots 1 to 6         | S | 260  | M2    | 48     | 2432 | 48     | 1130 | 0    | 624
    GB-0093 | Retention released, phase 1       | S | 1    | ITEM  | 1850   | 0    | 0      | 1    | 0    | -1850
    CERT-12 | Lift pit                          | S | 1    | STAGE | 18400  | 1    | 16900  | 1    | 0    | 0
    CN-4471 | Plasterboard 12.5 mm              | M | 14   | SHEET | 11.9   | 0    | 0      | 14   | 4280 | 0
    RN-0218 | Ready-mixed concrete C40          | M | 6    | M3    | 131    | 4    | 118.5  | 6    | 4277 | 0`,
};
