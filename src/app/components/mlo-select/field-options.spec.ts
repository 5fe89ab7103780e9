import { TestBed } from '@angular/core/testing';
import { provideToasts } from '../../../testing/toasts';
import { Network } from '../../platform/network';
import { PickListItem } from '../../services/reference/pick-list-item';
import { PickListRefreshPackage } from '../../services/reference/pick-list-refresh-package';
import { FieldOptions } from './field-options';

const error = vi.fn();
const list = (name: string, refreshDate: string | null = 'today') =>
  new PickListRefreshPackage([new PickListItem(name, name)], refreshDate);

function optionsOf(refresh: (skipServerCall: boolean) => Promise<PickListRefreshPackage>) {
  TestBed.configureTestingModule({ providers: [provideToasts({ error })] });
  const options = TestBed.runInInjectionContext(() => new FieldOptions(refresh));
  return { options, shown: () => options.options()?.map(({ value }) => value) };
}

it('ignores options that were requested for a previous choice', async () => {
  let contract = 'bridge';
  const late = Promise.withResolvers<PickListRefreshPackage>();
  const { options, shown } = optionsOf(skip => (skip ? Promise.resolve(list(contract)) : late.promise));
  await options.load();
  const pulled = options.refresh();
  contract = 'school';
  await options.load();
  late.resolve(list('newer bridge'));
  expect(await pulled).toBe(false);
  expect(shown()).toEqual(['school']);
});

it('downloads a list that has no refresh date, and shows an error if that fails', async () => {
  const server = vi.fn(() => Promise.resolve(list('all')));
  const { options, shown } = optionsOf(skip => (skip ? Promise.resolve(list('left', null)) : server()));
  await options.load();
  expect(shown()).toEqual(['all']);
  server.mockRejectedValue(new Error('odd'));
  vi.spyOn(console, 'error').mockReturnValue();
  await options.load();
  expect(shown()).toEqual(['left']);
  expect(error).toHaveBeenCalledExactlyOnceWith('Something Went Wrong', 'odd');
});

it('explains only once that lists are missing while the device is offline', async () => {
  const [info, download] = [vi.fn(), vi.fn()];
  let isOnline = false;
  const network = { isConnected: () => Promise.resolve(isOnline) };
  TestBed.configureTestingModule({ providers: [provideToasts({ info }), { provide: Network, useValue: network }] });
  const fields = TestBed.runInInjectionContext(() =>
    ['contracts', 'sites'].map(
      name => new FieldOptions(skip => Promise.resolve(skip ? list(name, null) : (download(), list(name)))),
    ),
  );
  const openPage = async (online: boolean) => {
    isOnline = online;
    await Promise.all(fields.map(field => field.load()));
    return [info.mock.calls.length, download.mock.calls.length];
  };
  expect(await openPage(false)).toEqual([1, 0]);
  expect(await openPage(false)).toEqual([1, 0]);
  expect(fields.map(({ options }) => options()?.length)).toEqual([1, 1]);
  expect(await openPage(true)).toEqual([1, 2]);
  expect(await openPage(false)).toEqual([2, 2]);
});

it('has no options while a list is being downloaded for the first time', async () => {
  const nothing = new PickListRefreshPackage([], null);
  const server = Promise.withResolvers<PickListRefreshPackage>();
  const { options, shown } = optionsOf(skip => (skip ? Promise.resolve(nothing) : server.promise));
  const loaded = options.load();
  await new Promise(resolve => setTimeout(resolve));
  expect(shown()).toBeUndefined();
  server.reject(new Error('odd'));
  vi.spyOn(console, 'error').mockReturnValue();
  await loaded;
  expect(shown()).toEqual([]);
});
