import { ContractProjectStatus } from '../../src/app/infrastructure/enums/orders.ts';
import { type Contract, typeLetterOf } from '../areas/contracts.ts';
import { blankEntry, type DiaryColour, type DiaryEntry, lengthOf } from '../areas/diary-entry.ts';
import type { Customer, Employee } from '../areas/reference-lists.ts';
import { rowsOf } from './rows.ts';

const columns = {
  /** Working day of the fortnight, from 0 to 9. */
  workday: Number,
  /** Empty for an all-day entry. */
  time: String,
  minutes: Number,
  type: String,
  /** "@" stands for the site of one of the company's jobs. */
  purpose: String,
  notes: (cell: string) => cell.replaceAll(' / ', '\r\n') || null,
};

/** Entries that repeat every two weeks. */
const fortnight = rowsOf(
  columns,
  `
  0 | 07:45 | 15  | CUSTOM_Toolbox talk | Toolbox talk: working at height
  0 | 09:00 | 90  | MEETING             | Site meeting, @           | Bring the revised drainage drawings. / Park behind the cabins.
  0 | 13:30 | 45  | CUSTOM_Site visit   | Walk round @
  0 | 15:00 | 0   | CUSTOM_Call         | Ring the client about the handover of @
  1 |       | 0   | CUSTOM_Holiday      | Day off
  1 |       | 0   | SUPPLIER INS        | Insurance of a subcontractor ends
  2 | 10:00 | 60  | MEETING             | Design team, @            | By video. The link is in the invitation.
  2 | 14:00 | 120 | CUSTOM_Site visit   | Snagging <with the clerk of works> & client, @ | Kitchen door sticks. / Two tiles cracked.
  3 |       | 0   | CLIENT BILLING      | Valuation due, @
  3 | 11:00 | 30  | CUSTOM_Call         | Chase the steel
  4 | 08:30 | 60  | meeting             | Programme review
  4 |       | 0   | CSCS                | Card of a groundworker runs out
  5 | 09:30 | 90  | MEETING             | Progress meeting, @
  5 | 12:00 | 30  | PROGRESS NOTE       | Photographs for the client, @
  6 | 10:30 | 60  | CUSTOM_Site visit   | Measure up for the variation at @
  6 |       | 0   | S/C RETENTION       | Retention to be released, @
  7 | 14:30 | 60  | CUSTOM_Training     | First aid, refresher
  8 | 09:00 | 45  | CUSTOM_Site visit   | Scaffold inspection, @
  8 | 22:00 | 300 | CUSTOM_Night work   | Road closure at @
  9 | 15:30 | 30  | CUSTOM                | Tidy the van`,
);

/** "Training" has no colour, since not every type needs one. */
export function diaryColours(): DiaryColour[] {
  const colours = {
    'CUSTOM_Site visit': '#107054',
    'CUSTOM_Toolbox talk': '#F2C14E',
    CUSTOM_Call: '#8FB8DE',
    CUSTOM_Holiday: '#D9D9D9',
    'CUSTOM_Night work': '#2B2D42',
    CUSTOM_Training: '',
    MEETING: '#B3261E',
    CSCS: '#E07A1F',
    'SUPPLIER INS': '#E07A1F',
    'PROGRESS NOTE': '#5A4A9C',
    'CLIENT BILLING': '#2B7A2F',
    'S/C RETENTION': '#8C5E34',
    'OPP CLOSE DATE': '#2C93D4',
    'OPP DECISION DATE': '#2C93D4',
    'OPP RETURN DATE': '#2C93D4',
    TASK: '#C45E9A',
  };
  return Object.entries(colours).map(([entryType, entryColour]) => ({ entryType, entryColour }));
}

interface RelatedData {
  contracts: Contract[];
  customers: Customer[];
  employees: Employee[];
}

/** Repeats the fortnight before and after today, for each team. */
export function diaryFor({ contracts, customers, employees }: RelatedData, fortnights = 12, teams = 1): DiaryEntry[] {
  const jobs = contracts.filter(
    ({ projectStatus, siteReference }) => projectStatus === ContractProjectStatus.won && siteReference,
  );
  const nameOf = new Map(customers.map(({ accountReference, name }) => [accountReference, name]));
  const entries: DiaryEntry[] = [];
  for (let turn = -fortnights / 2; turn < fortnights / 2; turn++)
    for (const [i, row] of fortnight.entries())
      for (let team = 0; team < teams; team++) {
        const job = row.purpose.includes('@') ? jobs[(i + team) % jobs.length] : undefined;
        entries.push({
          ...blankEntry(),
          id: entries.length + 1,
          entryType: row.type,
          startDate: `${workdayFromToday(10 * turn + row.workday)}T${timeOf(row.time, team)}:00`,
          duration: lengthOf(row.minutes),
          purpose: row.purpose.replace('@', job?.siteReference ?? ''),
          notes: row.notes,
          arrangedFor: job?.assignedTo || employees[team]!.staffReference,
          ...(job && {
            quoteNo: job.quoteNumber ?? 0,
            refNo: job.contractNumber,
            functionType: typeLetterOf(job),
            companyType: 'C',
            companyRef: job.accountReference,
            companyName: nameOf.get(job.accountReference) ?? '',
          }),
        });
      }
  return entries;
}

/** Each team begins half an hour after the one before it. */
function timeOf(time: string, team: number): string {
  if (!time) return '00:00';
  const start = new Date(`2000-01-01T${time}Z`);
  start.setUTCMinutes(start.getUTCMinutes() + 30 * team);
  return start.toISOString().slice(11, 16);
}

/** The date this many working days from today. 0 is always today. */
function workdayFromToday(count: number): string {
  const date = new Date();
  date.setHours(12);
  for (let left = Math.abs(count); left > 0;) {
    date.setDate(date.getDate() + Math.sign(count));
    if (date.getDay() % 6) left--;
  }
  return date.toISOString().slice(0, 10);
}
