import { inject, Service, signal } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { html } from '../../../infrastructure/utils/html';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { UserContexts } from '../../../services/account/user-context';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { Opportunity } from '../../../services/reference/opportunity';
import type { EditedRecord } from '../../../services/relay/edited-record';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import type { EditorOutcome, EditorTab } from '../editor/editor-outcome';
import { OpportunityEditorPage } from '../editor/opportunity-editor.page';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';
import { OpportunityNumbers, reservesNumberFirst } from './opportunity-numbers';
import { copyOf } from './opportunity-rules';
import { OpportunityUpdates } from './opportunity-updates';

interface EditorOptions {
  readonly presentTab?: EditorTab;
  /** The ids of fields on that tab, which flash once it is shown. */
  readonly flashFields?: readonly string[];
}

/** The actions for an opportunity, for every screen that shows one. */
@Service()
export class MarloOpportunitiesService {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly loader = inject(MarloLoaderService);
  private readonly modals = inject(MarloModalService);
  private readonly numbers = inject(OpportunityNumbers);
  private readonly store = inject(MarloOpportunitiesDataService);
  private readonly tasks = inject(MarloTasksService);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(OpportunityUpdates);
  private readonly once = inject(UserContexts).skipWhileBusy();

  /** Back-office id of the opportunity that the user last worked on; 0 for none. */
  readonly activeOpportunityId = signal(0);
  readonly refreshNeeded = this.updates.refreshNeeded;

  /** Opens the editor and stores the result. */
  async openEditor(opportunity: Opportunity, options: EditorOptions = {}): Promise<void> {
    await this.edit(opportunity, this.companies.requireCurrentCompany(), options);
  }

  opportunityTapped(opportunity: Opportunity): Promise<void> {
    return this.once(() => this.openEditor(opportunity));
  }

  /** Opens the editor for a new opportunity. Reserves a number first if the company's settings require one. */
  async add(): Promise<void> {
    await this.once(async () => {
      const company = this.companies.requireCurrentCompany();
      if (reservesNumberFirst(company) && !(await this.mayReserveNumber())) return;
      await this.editNew(new Opportunity(), company);
    });
  }

  private mayReserveNumber(): Promise<boolean> {
    return this.alerts.ask(
      'Opportunity Number',
      html`Your company's settings mean we need to get the next Opportunity Number from Brimley. <br /><br />
        Continue?`,
      'Continue',
    );
  }

  tasksTapped(opportunity: Opportunity): Promise<void> {
    this.activeOpportunityId.set(opportunity.id);
    const documentType = TaskDocumentType.opportunity;
    return this.tasks.goToTasksPage({
      documentType,
      documentName: opportunity.oppNumber,
      parentDocument: opportunity,
    });
  }

  async duplicateTapped(opportunity: Opportunity): Promise<void> {
    await this.once(() => this.editNew(copyOf(opportunity), this.companies.requireCurrentCompany()));
  }

  async deleteTapped(opportunity: Opportunity): Promise<void> {
    await this.once(() => this.delete(opportunity, this.companies.requireCurrentCompany()));
  }

  /** `company` is the one that the editor was opened for: a notification can make another one current meanwhile. */
  private async edit(opportunity: Opportunity, company: Company, options: EditorOptions = {}): Promise<void> {
    if (opportunity.id) this.activeOpportunityId.set(opportunity.id);
    const modal = await this.modals.create({
      component: OpportunityEditorPage,
      componentProps: { opportunity, company, ...options },
    });
    const isGone = modal.onDidDismiss();
    await modal.present();
    const { data } = await modal.onWillDismiss<EditorOutcome>();
    if (!data) return;
    if (data.kind === 'saved') {
      const saved = data.opportunity;
      this.activeOpportunityId.set(saved.id);
      await this.showChange(opportunity.id ? this.store.saveOne(saved) : this.store.addOne(saved, company));
      return;
    }
    await isGone; // the next step opens a dialog or page of its own
    if (data.kind === 'copied') return this.edit(data.opportunity, company);
    await (data.kind === 'tasks' ? this.tasksTapped(opportunity) : this.delete(data.opportunity, company, data.record));
  }

  private async editNew(opportunity: Opportunity, company: Company): Promise<void> {
    const begun = await this.numbers.begin(opportunity, company);
    if (begun) await this.edit(begun, company);
  }

  private async delete(opportunity: Opportunity, company: Company, record?: EditedRecord<Opportunity>): Promise<void> {
    try {
      await this.loader.during('Deleting Opportunity...', () =>
        this.updates.perform(DiaryEntryAction.delete, opportunity, company, record),
      );
    } catch (error) {
      this.toasts.reportError(error);
      return;
    }
    this.toasts.success('Opportunity Deleted', 'Opportunity Deleted successfully');
    await this.showChange(this.store.deleteOne(opportunity));
  }

  /** Has the list downloaded again even if storing the change fails: users would miss a new one and add it again. */
  private async showChange(storing: Promise<void>): Promise<void> {
    await storing.catch(this.toasts.reportError);
    this.refreshNeeded.next();
  }
}
