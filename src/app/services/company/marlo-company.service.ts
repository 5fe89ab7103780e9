import { Service, type Signal, signal } from '@angular/core';
import type { Company } from '../../infrastructure/classes/company';
import type { Identity } from '../../infrastructure/classes/identity';

/** The companies on this device, the current one, and what its back office's version can do. */
@Service()
export class MarloCompanyService {
  readonly companies: Signal<readonly Company[]> = signal([]);
  readonly currentCompany: Signal<Company | undefined> = signal(undefined);
  readonly companyInstanceVersion: Signal<string> = signal('0.0.0');

  readonly serverSupportsPlantHire: Signal<boolean> = signal(false);
  readonly serverSupportsTimeSheets: Signal<boolean> = signal(false);
  readonly serverSupportsContractEnquiries: Signal<boolean> = signal(false);
  readonly serverSupportsPurchaseOrders: Signal<boolean> = signal(false);
  readonly serverSupportsApprovals: Signal<boolean> = signal(false);
  readonly serverSupportsFinalApprovals: Signal<boolean> = signal(false);
  readonly serverSupportsApprovalsOctoberRethink: Signal<boolean> = signal(false);
  readonly serverSupportsApprovalFiles: Signal<boolean> = signal(false);
  readonly serverSupportsDiary: Signal<boolean> = signal(false);
  readonly serverSupportsOpportunities: Signal<boolean> = signal(false);
  readonly serverSupportsTasks: Signal<boolean> = signal(false);
  readonly serverSupportsTaskVivovOvevavLinks: Signal<boolean> = signal(false);

  readonly showBudgetWarningsPurchaseOrders: Signal<boolean> = signal(true);
  readonly showBudgetWarningsTimeSheets: Signal<boolean> = signal(true);

  /** Loads the companies and makes the one that the settings remember current. */
  init(identity: Identity | null): Promise<void> {
    throw new Error(`Not built yet: ${identity?.instanceVersion}`);
  }

  /** Makes the company current and remembers it in the settings, which the caller saves to keep the choice. */
  setCurrentCompany(company: Company): void {
    throw new Error(`Not built yet: ${company.name}`);
  }

  /** Gives false when no stored company has this back-office id. */
  setCurrentCompanyById(id: number): boolean {
    throw new Error(`Not built yet: ${id}`);
  }

  setInstanceVersion(version: string): void {
    throw new Error(`Not built yet: ${version}`);
  }

  /** After a wipe of the database: no company, no features. */
  clear(): void {
    throw new Error('Not built yet');
  }

  getAll(): Promise<Company[]> {
    throw new Error('Not built yet');
  }

  saveOne(company: Company): Promise<void> {
    throw new Error(`Not built yet: ${company.name}`);
  }

  /** Replaces the stored companies; one that is already stored keeps its `uuid`. */
  saveAll(companies: readonly Company[]): Promise<void> {
    throw new Error(`Not built yet: ${companies.length}`);
  }

  /** Changes the current company and stores it. */
  editCurrentCompany(change: (draft: Company) => void): Promise<void> {
    throw new Error(`Not built yet: ${change.length}`);
  }
}
