import type { CompanyTables } from './company-tables.ts';
import { construction } from './construction.ts';

const surnames = wordsOf(`
  Ackroyd, Addy, Armitage, Barraclough, Bairstow, Batty, Beaumont, Binns, Birtwhistle, Boothroyd, Bottomley, Brook, Broadbent,
  Butterfield, Calvert, Clegg, Cockroft, Copley, Crabtree, Crossley, Dacre, Denby, Dewhirst, Dyson, Earnshaw, Emmott, Fairburn,
  Feather, Firth, Foulds, Garside, Gaunt, Gledhill, Greenwood, Haigh, Halstead, Hardcastle, Hebden, Hepworth, Hinchliffe, Hirst,
  Holdsworth, Holroyd, Horsfall, Illingworth, Ingham, Jagger, Jowett, Kaye, Kershaw, Lockwood, Lumb, Marsden, Metcalfe, Midgley,
  Moorhouse, Murgatroyd, Naylor, Netherwood, Oldroyd, Ormondroyd, Pickles, Priestley, Quarmby, Ramsden, Rawnsley, Rushworth,
  Schofield, Shackleton, Sugden, Sutcliffe, Sykes, Tattersall, Thackray, Thwaite, Uttley, Varley, Wadsworth, Whiteley, Womersley`);
const firstNames = wordsOf('Aisha, Alan, Beth, Callum, Carol, Craig, Dean, Emma, Faisal, Gary, Grace, Imran, Jade');
const trades = wordsOf(`
  Aggregates, Blinds, Boilers, Brickwork, Bricks, Building Supplies, Carpentry, Cladding, Cleaning, Concrete, Construction, Coring,
  Crane Hire, Decorators, Demolition, Doors, Drainage, Drylining, Electrical, Fabrications, Fencing, Fire Safety, Fixings, Flooring,
  Formwork, Fuels, Gates, Glazing, Groundworks, Haulage, Heating, Insulation, Interiors, Ironmongery, Joinery, Kitchens, Landscapes,
  Lifts, Lighting, Locksmiths, Masonry, Mechanical, Paints, Pallets, Paving, Piling, Plant Hire, Plastering, Plumbing, Precast,
  Rendering, Roofing, Sand and Gravel, Scaffolding, Signs, Skips, Steel, Surfacing, Surveys, Tiles, Timber, Tool Hire, Tree Care`);
const clients = wordsOf(
  'Homes, Estates, Farms, Schools Trust, Housing, Hotels, Leisure, Foods, Logistics, Surgeries, Care, Retail, Energy',
);
const streets = wordsOf('Beck Lane, Bridge Street, Canal Road, Chapel Hill, Church Lane, High Street, Mill Lane');
const towns = wordsOf('Barnsley, Bradford, Derby, Halifax, Hull, Lincoln, Preston, York');
const postCodes = wordsOf('S70 2AB, BD1 3CD, DE1 1EF, HX1 4GH, HU1 2JK, LN1 3LM, PR1 5NP, YO1 7QR');
const extras = wordsOf("Additional drainage, Revised entrance, Client's own changes, Soft ground, Fire safety");

const items = construction.costItems
  .trim()
  .split('\n')
  .map(item => item.split('|')[1]!.trim());

/**
 * As large as the largest customers: 5,000 contracts with 10,000 variations and 60,000 cost items, 5,000 orders with
 * 30,000 lines, 5,000 suppliers, 5,000 opportunities and 1,000 employees. Generated, but identical every time.
 */
export function largeCompany(): CompanyTables {
  const address = (i: number) => `${1 + (i % 150)} ${turn(streets, i)}, ${turn(towns, i)}`;
  const site = (i: number) => `${turn(surnames, i)} Works ${1 + Math.floor(i / surnames.length)}`;
  const account = (reference: string, kinds: string[], i: number) =>
    `${reference} | ${turn(surnames, i)} ${kinds[Math.floor(i / surnames.length)]} | office@${reference.toLowerCase()}.example | ${turn(postCodes, i)} | 1`;
  const employee = (i: number) => `E${1000 + i} | ${firstNames[Math.floor(i / surnames.length)]} ${turn(surnames, i)}`;

  return {
    suppliers: rows(5000, i => account(`S${10_000 + i}`, trades, i)),
    customers: rows(
      1000,
      i => `${account(`C${1000 + i}`, clients, i)} | | 01632 960${100 + (i % 900)} | | ${address(i)}`,
    ),
    sites: rows(5200, i => `${site(i)} | C${1000 + (i % 1000)} | ${turn(postCodes, i)} | ${address(i)}`),
    employees: rows(1000, i => `${employee(i)} | L | LABOUR | ${18 + (i % 16)} | weekly`),
    payCodes: construction.payCodes,
    // The contractor's cost items, regrouped into six trades.
    costItems: construction.costItems
      .trim()
      .split('\n')
      .map((item, i) => item.replace(/^\s*\w+/, `phase${i % 6}`))
      .join('\n'),
    taskLists: '8201 | 20001 | quoted\n8202 | 25001 | quoted',
    programme: rows(2000, i => {
      // The first section has a thousand tasks, nineteen others have the rest.
      if (i < 20) return `${i + 1} | section | ${turn(extras, i)} | ${i * 5} | ${i * 5 + 5} |`;
      const section = i < 1020 ? 0 : 1 + (i % 19);
      return `${section + 1}.${i} | task | ${turn(trades, i)}, ${turn(surnames, i)} | ${i % 90} | ${(i % 90) + 10} |`;
    }),
    jobs: rows(5200, i => {
      const status = i < 5000 ? turn(['won', 'won', 'complete'], i) : 'quote';
      const start = -(i % 700);
      return `${20_001 + i} | quoted | ${site(i)} | ${status} | ${start} | ${start + 400} | E${1000 + (i % 40)} | ${1 + (i % 9) / 4} | phase${i % 6}`;
    }),
    orders: rows(
      5000,
      i => `${30_001 + i} | S${10_000 + i} | ${20_001 + i} | -${i % 60} | ${(i % 40) - 10} | ${turn(extras, i)}`,
    ),
    orderLines: rows(30_000, i => {
      const order = Math.floor(i / 6);
      const item = items[(order % 6) + 6 * (i % 6)]!;
      return `${30_001 + order} | ${20_001 + order} | ${item} | ${40 + (i % 80)} | ${i % 3 ? 0 : i % 45}`;
    }),
    // The first line of every sixth order is for welfare cabins.
    plantOnHire: rows(600, i => `H${40_001 + i} | ${30_002 + 6 * i} | -${i % 90} | ${turn(extras, i)}`),
    plantOnHireLines: rows(600, i => `H${40_001 + i} | CABIN | ${1 + (i % 4)} | -${i % 90} |`),
    approvals: rows(
      2000,
      i => `purchaseOrder | ${30_001 + i} | E${1000 + (i % 40)} | -${i % 30} | ${turn(extras, i)} | E${1029 + (i % 3)}`,
    ),
    approvalLines: '',
    // 2,000 of them at one stage.
    opportunities: rows(5000, i => {
      const stage = turn(['PRICING', 'PRICING', 'ENQUIRY', 'VISIT', 'TENDER'], i);
      const due = i % 60;
      return `${i + 1} | ${turn(extras, i)} | C${1000 + (i % 1000)} | ${site(i)} | ${stage} | WARM | E${1000 + (i % 40)} | ${5000 + i * 13} | ${8 + (i % 9)} | ${due - 10} | ${due + 20} | ${due + 50} | E-mail | Asked for in ${turn(towns, i)}`;
    }),
    extras: rows(5000, i => `${20_001 + i} | quoted | 1 | ${turn(extras, i)} | 1 | 0.2 | phase${(i + 1) % 6}`),
  };
}

function wordsOf(list: string): string[] {
  return list.trim().split(/,\s+/);
}

function turn(words: string[], i: number): string {
  return words[i % words.length]!;
}

function rows(count: number, row: (i: number) => string): string {
  return Array.from({ length: count }, (_, i) => row(i)).join('\n');
}
