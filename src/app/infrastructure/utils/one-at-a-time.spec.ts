import { joined, oneAtATime } from './one-at-a-time';

const waiting = () => Promise.withResolvers<string>();

it('leaves out what comes while a task runs, until that has ended, also badly', async () => {
  const once = oneAtATime();
  const first = waiting();
  const failed = once(() => first.promise);
  expect(await once(() => Promise.resolve('second'))).toBeUndefined();
  first.reject(new Error('no signal'));
  await expect(failed).rejects.toThrow('no signal');
  expect(await once(() => Promise.resolve('third'))).toBe('third');
});

it('gives everybody who comes while a task runs its outcome, and then starts anew', async () => {
  const runs = [waiting(), waiting()];
  let started = 0;
  const save = joined(() => runs[started++]!.promise);
  const both = [save(), save()];
  runs[0]!.reject(new Error('disk full'));
  expect((await Promise.allSettled(both)).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  runs[1]!.resolve('saved');
  expect([await save(), started]).toEqual(['saved', 2]);
});
