import { UserFacingError } from '../../infrastructure/utils/told-error';
import { changeRecord, type OpenRecord } from './record-change';
import { LostAnswer } from './relay-failure';

/** A new one has no id and no version yet, and one to be deleted no text. */
interface Note {
  readonly id?: number;
  readonly version?: number;
  readonly text: string;
}

const old: Note = { id: 1, version: 1, text: 'Old' };
let office: Note[];
/** What the back office has got, but not dealt with yet. */
let late: Note | undefined;

const fail = (failure: Error) => {
  throw failure;
};
const cut = () => fail(new LostAnswer('Cut off'));

function take(sent: Note): Note {
  const known = office.find(({ id }) => id === sent.id);
  if (known?.version !== sent.version) fail(new UserFacingError('Server Error'));
  const taken = { id: sent.id ?? office.length + 1, version: (sent.version ?? 0) + 1, text: sent.text };
  office = [...office.filter(note => note !== known), ...(sent.text ? [taken] : [])];
  return taken;
}

/** What becomes of a request. */
const fates: Record<string, (sent: Note) => Note> = {
  answered: take,
  offline: () => fail(new UserFacingError('Offline')),
  refused: () => fail(new UserFacingError('Server Error')),
  cut,
  'done, cut': sent => take(sent) && cut(),
  'cut, done late': sent => (late = sent) && cut(),
  'sent twice': sent => take(sent) && take(sent),
  'after a colleague': sent => take({ ...sent, text: 'Theirs' }) && take(sent),
};

/** Each attempt: the note's new text, its fate, and "?" when the back office can't be asked about it at once. */
it.each([
  ['old', 'A: answered', 'saved', 'A', 1],
  ['old', 'A: offline?', 'Offline', 'Old', 1],
  ['old', 'A: done, cut', 'saved', 'A', 1],
  ['old', ': done, cut', 'saved', '', 1],
  ['old', 'A: sent twice', 'saved', 'A', 1],
  ['old', ': sent twice', 'saved', '', 1],
  ['old', 'A: sent twice?', 'Server Error', 'A', 1],
  ['old', 'Old: refused', 'Server Error', 'Old', 1],
  ['old', 'A: after a colleague', 'Server Error', 'Theirs', 1],
  ['old', 'A: done, cut? B: answered', 'Not Confirmed, saved', 'B', 2],
  ['new', 'A: cut B: answered', 'Cut off, saved', 'Old B', 2],
  ['new', 'A: cut, done late B: answered', 'Cut off, saved', 'Old B', 2],
  ['new', 'A: done, cut? A: answered? A: answered', 'Not Confirmed, Not Confirmed, saved', 'Old A', 1],
  ['new', 'A: done, cut? B: refused C: answered', 'Not Confirmed, Server Error, saved', 'Old C', 3],
])('%s note, %s: %s', async (kind, attempts, told, inOffice, sent) => {
  office = [old];
  late = undefined;
  const note = kind === 'old' ? old : { text: '' };
  const open: OpenRecord<Note> = {};
  const outcomes: string[] = [];
  let requests = 0;
  let isSilent: boolean;
  for (const [, text = '', fate = '', silence] of attempts.matchAll(/(\w*): ([a-z, ]+[a-z])(\?)?/g)) {
    isSilent = !!silence;
    const changing = changeRecord<Note>(({ id, version } = note) => {
      const request = { id, version, text };
      return {
        request,
        send: () => {
          requests++;
          return Promise.resolve(request).then(fates[fate]);
        },
        lookUp: async () => {
          if (isSilent) cut();
          const found = office.find(other => (id ? other.id === id : other !== old && other.text === text));
          if (late) late = void take(late);
          return Promise.resolve(found);
        },
        isMadeIn: text ? found => found.text === text && found.version !== version : undefined,
      };
    }, open);
    outcomes.push(await changing.then(() => 'saved').catch((error: UserFacingError) => error.title));
  }
  expect([outcomes.join(', '), office.map(({ text }) => text).join(' '), requests]).toEqual([told, inOffice, sent]);
});
