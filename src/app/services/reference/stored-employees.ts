import { computed, inject, linkedSignal, resource, type Signal } from '@angular/core';
import { MarloCompanyService } from '../account/marlo-company.service';
import type { Employee } from './employee';
import { MarloEmployeeService } from './marlo-employee.service';

/**
 * The current company's employees with their pay codes, read again after each download. Undefined until they have been
 * read; empty if that fails.
 */
export function storedEmployees(): Signal<readonly Employee[] | undefined> {
  const employees = inject(MarloEmployeeService);
  const company = inject(MarloCompanyService).currentCompany;
  const refreshed = computed(() => company()?.teamMembersRefreshed);
  const stored = resource({
    params: () => ({ refreshed: refreshed() }),
    loader: () => employees.getAllWithPayCodes(),
  });
  const current = computed(() => (stored.error() ? [] : stored.hasValue() ? stored.value() : undefined));
  return linkedSignal<readonly Employee[] | undefined, readonly Employee[] | undefined>({
    source: current,
    computation: (latest, previous) => latest ?? previous?.value, // keeps the old list while reading the new one
  });
}

/** The names of the current company's employees by `uuid`. */
export function employeeNames(employees: Signal<readonly Employee[] | undefined>): Signal<ReadonlyMap<string, string>> {
  return computed(() => new Map(employees()?.map(({ uuid, name }) => [uuid, name])));
}
