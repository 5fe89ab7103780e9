import { joinWhileBusy, oneAfterAnother, skipWhileBusy } from './concurrency';

const waiting = () => Promise.withResolvers<string>();

it('skips other tasks until the running one has succeeded or failed', async () => {
  const once = skipWhileBusy();
  const first = waiting();
  const failed = once(() => first.promise);
  expect(await once(() => Promise.resolve('second'))).toBeUndefined();
  first.reject(new Error('no signal'));
  await expect(failed).rejects.toThrow('no signal');
  expect(await once(() => Promise.resolve('third'))).toBe('third');
});

it('shares the outcome of a running task with everybody who calls it, then starts a new one', async () => {
  const runs = [waiting(), waiting()];
  let started = 0;
  const save = joinWhileBusy(() => runs[started++]!.promise);
  const both = [save(), save()];
  runs[0]!.reject(new Error('disk full'));
  expect((await Promise.allSettled(both)).map(({ status }) => status)).toEqual(['rejected', 'rejected']);
  runs[1]!.resolve('saved');
  expect([await save(), started]).toEqual(['saved', 2]);
});

it('starts each task when the one before has succeeded or failed', async () => {
  const enqueue = oneAfterAnother();
  const [first, second] = [waiting(), waiting()];
  const started: string[] = [];
  const run = (name: string, task: Promise<string>) => enqueue(() => (started.push(name), task));
  const runs = [run('first', first.promise), run('second', second.promise)];
  second.resolve('stored');
  await Promise.resolve();
  expect(started).toEqual(['first']);
  first.reject(new Error('disk full'));
  expect(await Promise.allSettled(runs)).toMatchObject([{ status: 'rejected' }, { value: 'stored' }]);
  expect(started).toEqual(['first', 'second']);
});
