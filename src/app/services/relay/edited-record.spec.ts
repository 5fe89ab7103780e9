import { UserFacingError } from '../../infrastructure/utils/errors';
import { EditedRecord, mergeDraft } from './edited-record';
import { LostReply, Refusal } from './relay-failure';

/** A new note has no id and no version yet. An empty text deletes a note. */
interface Note {
  readonly id?: number;
  readonly version?: number;
  readonly text: string;
}

const old: Note = { id: 1, version: 1, text: 'Old' };
/** The notes in the back office. */
let stored: Note[];
/** A request that the back office has received but not processed yet. */
let delayed: Note | undefined;

const fail = (failure: Error) => {
  throw failure;
};
const disconnect = () => fail(new LostReply('Cut off'));

function save(sent: Note): Note {
  const known = stored.find(({ id }) => id === sent.id);
  if (known?.version !== sent.version) fail(new Refusal('Server Error'));
  const saved = { id: sent.id ?? stored.length + 1, version: (sent.version ?? 0) + 1, text: sent.text };
  stored = [...stored.filter(note => note !== known), ...(sent.text ? [saved] : [])];
  return saved;
}

/** What can happen to a request. */
const events: Record<string, (sent: Note) => Note> = {
  answered: save,
  offline: () => fail(new UserFacingError('Offline')),
  refused: () => fail(new Refusal('Server Error')),
  'request lost': disconnect,
  'reply lost': sent => save(sent) && disconnect(),
  'reply lost, saved late': sent => (delayed = sent) && disconnect(),
  'sent twice': sent => save(sent) && save(sent),
  'after a colleague': sent => save({ ...sent, text: 'Theirs' }) && save(sent),
};

/** "A: reply lost" changes the text to "A", and the reply gets lost. With "?", looking up the note fails as well. */
it.each([
  ['old', 'A: answered', 'saved', 'A', 1],
  ['old', 'A: offline?', 'Offline', 'Old', 1],
  ['old', 'A: reply lost', 'saved', 'A', 1],
  ['old', ': reply lost', 'saved', '', 1],
  ['old', 'A: sent twice', 'saved', 'A', 1],
  ['old', ': sent twice', 'saved', '', 1],
  ['old', 'A: sent twice?', 'Server Error', 'A', 1],
  ['old', 'Old: refused', 'Server Error', 'Old', 1],
  ['old', 'A: after a colleague', 'Server Error', 'Theirs', 1],
  ['old', 'A: reply lost? B: answered', 'Not Confirmed, saved', 'B', 2],
  ['new', 'A: request lost B: answered', 'Cut off, saved', 'Old B', 2],
  ['new', 'A: reply lost, saved late B: answered', 'Cut off, saved', 'Old B', 2],
  ['new', 'A: reply lost? A: answered? A: answered', 'Not Confirmed, Not Confirmed, saved', 'Old A', 1],
  ['new', 'A: reply lost? B: refused C: answered', 'Not Confirmed, Server Error, saved', 'Old C', 3],
])('%s note, "%s" gives "%s"', async (kind, attempts, expected, texts, count) => {
  stored = [old];
  delayed = undefined;
  const note = kind === 'old' ? old : { text: '' };
  const record = new EditedRecord<Note>('version');
  const outcomes: string[] = [];
  let sent = 0;
  let isUnreachable: boolean;
  for (const [, text = '', event = '', mark] of attempts.matchAll(/(\w*): ([a-z, ]+[a-z])(\?)?/g)) {
    isUnreachable = !!mark;
    const changing = record.change({ ...note, text }, request => {
      const { id, version } = request;
      return {
        request,
        send: () => {
          sent++;
          return Promise.resolve(request).then(events[event]);
        },
        lookUp: async () => {
          if (isUnreachable) disconnect();
          const found = stored.find(other => (id ? other.id === id : other !== old && other.text === text));
          if (delayed) delayed = void save(delayed);
          return Promise.resolve(found);
        },
        isAppliedTo: text ? found => found.text === text && found.version !== version : undefined,
      };
    });
    outcomes.push(await changing.then(() => 'saved').catch((error: UserFacingError) => error.title));
  }
  expect([outcomes.join(', '), stored.map(({ text }) => text).join(' '), sent]).toEqual([expected, texts, count]);
});

describe('after a refusal, the draft', () => {
  const opened = { title: 'Ring Ann', notes: 'Old', version: 1 };
  const draft = { ...opened, notes: 'Mine' };
  type Call = typeof opened;
  let record: EditedRecord<Call>;

  beforeEach(() => {
    record = new EditedRecord<Call>('version');
    record.open(opened);
  });

  /** Returns the version that was sent. */
  async function refuse(changed: Call, found: Call): Promise<Call> {
    const createChange = vi.fn((request: Call) => ({
      request,
      send: () => Promise.reject(new Refusal('Server Error')),
      lookUp: () => Promise.resolve(found),
      isAppliedTo: () => false,
    }));
    await expect(record.change(changed, createChange)).rejects.toThrow('Server Error');
    return createChange.mock.lastCall![0];
  }

  it.each([
    ['gets what a colleague has changed', { ...opened, title: 'Ring Ben', version: 2 }],
    ['gets its new version if the change was made after all', { ...draft, version: 2 }],
  ])('%s', async (_, found) => {
    await refuse(draft, found);
    const updated = record.update(draft);
    expect(updated).toEqual({ ...found, notes: 'Mine' });
    expect(await refuse(updated, found)).toEqual(updated);
  });

  /** Makes the change of the draft, but loses its reply and the first look-up. Then finds it in the given version. */
  async function lose(version: number): Promise<void> {
    const lost = {
      request: 'Mine',
      send: () => Promise.reject(new LostReply('Cut off')),
      lookUp: vi.fn(() => Promise.resolve({ ...draft, version })).mockRejectedValueOnce(new Error('Cut off')),
      isAppliedTo: (found: Call) => found.version === version,
    };
    await expect(record.change(draft, () => lost)).rejects.toThrow('You can try again');
  }

  it('gets it even if the user has changed a field again after a lost reply', async () => {
    const found = { ...draft, title: 'Ring Ben', version: 3 };
    await lose(2);
    const again = { ...draft, notes: 'Mine again' };
    expect(await refuse(again, found)).toEqual({ ...again, version: 2 });
    expect(record.update(again)).toEqual({ ...found, notes: 'Mine again' });
  });

  it('is sent with the version found, even if the editor has shown another one since the lost reply', async () => {
    await lose(3);
    const again = { ...draft, notes: 'Mine again', version: 2 };
    expect(await refuse(again, draft)).toEqual({ ...again, version: 3 });
  });

  it('gets the new version even if the back office writes the old values differently', () => {
    const saved = { ...opened, notes: 'At\nnoon ', due: '2026-06-30T23:00:00.000Z', costs: null as number | null };
    const changed = { notes: 'At one', due: '2026-07-05T23:00:00.000Z', costs: 50 };
    const found = { title: 'Ring Ben', notes: 'At\r\nnoon', due: '2026-07-01', costs: 0, version: 2 };
    expect(mergeDraft({ ...saved, ...changed }, saved, found)).toEqual({ ...found, ...changed });
  });

  it('stays refused if a colleague has given the same field another value', async () => {
    const found = { ...opened, notes: 'Theirs', version: 2 };
    await refuse(draft, found);
    expect(record.update(draft)).toBe(draft);
    expect(mergeDraft(draft, found, found)).toEqual(draft);
  });
});
