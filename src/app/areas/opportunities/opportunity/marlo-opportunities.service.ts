import { inject, Service, signal } from '@angular/core';
import { DiaryEntryAction } from '../../../infrastructure/enums/diary';
import { TaskDocumentType } from '../../../infrastructure/enums/tasks';
import { withChanges } from '../../../infrastructure/utils/changes';
import { html } from '../../../infrastructure/utils/html';
import { oneAtATime } from '../../../infrastructure/utils/one-at-a-time';
import type { Company } from '../../../services/account/company';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { DocumentNumbers } from '../../../services/document/document-numbers';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloLoaderService } from '../../../services/overlays/marlo-loader.service';
import { MarloModalService } from '../../../services/overlays/marlo-modal.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import { Opportunity } from '../../../services/reference/opportunity';
import { MarloTasksService } from '../../../services/task-lists/marlo-tasks.service';
import type { EditorOutcome, EditorTab } from '../editor/editor-outcome';
import { OpportunityEditorPage } from '../editor/opportunity-editor.page';
import { MarloOpportunitiesDataService } from './marlo-opportunities-data.service';
import { beginsWithNumber, opportunityNumbers } from './opportunity-numbers';
import { copyOf } from './opportunity-rules';
import { OpportunityUpdates } from './opportunity-updates';

interface EditorOptions {
  readonly presentTab?: EditorTab;
  /** The ids of fields on that tab, which flash once it is shown. */
  readonly flashFields?: readonly string[];
}

/** What can be done with an opportunity, wherever it is shown. */
@Service()
export class MarloOpportunitiesService {
  private readonly alerts = inject(MarloAlertService);
  private readonly companies = inject(MarloCompanyService);
  private readonly loader = inject(MarloLoaderService);
  private readonly modals = inject(MarloModalService);
  private readonly numbers = inject(DocumentNumbers);
  private readonly store = inject(MarloOpportunitiesDataService);
  private readonly tasks = inject(MarloTasksService);
  private readonly toasts = inject(MarloToastsService);
  private readonly updates = inject(OpportunityUpdates);
  private readonly once = oneAtATime();

  /** The back office's id of the one that the user was last at; 0 for none. */
  readonly activeOpportunityId = signal(0);
  readonly refreshNeeded = this.updates.refreshNeeded;

  /** Opens the editor and stores what comes of it; gives whether that is saved in the back office. */
  async openEditor(opportunity: Opportunity, options: EditorOptions = {}): Promise<boolean> {
    return this.edit(opportunity, this.companies.requireCurrentCompany(), options);
  }

  opportunityTapped(opportunity: Opportunity): Promise<boolean | undefined> {
    return this.once(() => this.openEditor(opportunity));
  }

  /** Begins an opportunity; first it gets its number where the company has it so. */
  async add(): Promise<void> {
    await this.once(async () => {
      const company = this.companies.requireCurrentCompany();
      if (!beginsWithNumber(company)) return this.edit(new Opportunity(), company, {});
      const mayContinue = await this.alerts.ask(
        'Opportunity Number',
        html`Your company's settings mean we need to get the next Opportunity Number from Brimley. <br /><br />
          Continue?`,
        'Continue',
      );
      return mayContinue && this.editWithNumber(new Opportunity(), company);
    });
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
    await this.once(() => this.duplicate(opportunity, this.companies.requireCurrentCompany()));
  }

  async deleteTapped(opportunity: Opportunity): Promise<void> {
    await this.once(() => this.delete(opportunity, this.companies.requireCurrentCompany()));
  }

  /** Another company can become the current one behind the editor: all that follows is for the one it was opened in. */
  private async edit(
    opportunity: Opportunity,
    company: Company,
    options: EditorOptions & { opNumberWasGenerated?: boolean },
  ): Promise<boolean> {
    if (opportunity.id) this.activeOpportunityId.set(opportunity.id);
    const modal = await this.modals.create({
      component: OpportunityEditorPage,
      componentProps: { opportunity, company, ...options },
    });
    const isGone = modal.onDidDismiss();
    await modal.present();
    const { data } = await modal.onWillDismiss<EditorOutcome>();
    if (!data) return false;
    if (data.kind === 'saved') {
      this.activeOpportunityId.set(data.opportunity.id);
      await this.store.saveOne(data.opportunity);
      this.refreshNeeded.next();
      return true;
    }
    await isGone; // what follows opens something of its own
    if (data.kind === 'duplicate') return this.duplicate(data.opportunity, company);
    await (data.kind === 'tasks' ? this.tasksTapped(opportunity) : this.delete(opportunity, company));
    return false;
  }

  private duplicate(opportunity: Opportunity, company: Company): Promise<boolean> {
    const copy = copyOf(opportunity);
    return beginsWithNumber(company) ? this.editWithNumber(copy, company) : this.edit(copy, company, {});
  }

  private async editWithNumber(opportunity: Opportunity, company: Company): Promise<boolean> {
    const oppNumber = await this.numbers.reserve(opportunityNumbers, company);
    return !!oppNumber && this.edit(withChanges(opportunity, { oppNumber }), company, { opNumberWasGenerated: true });
  }

  private async delete(opportunity: Opportunity, company: Company): Promise<void> {
    try {
      await this.loader.during('Deleting Opportunity...', () =>
        this.updates.perform(DiaryEntryAction.delete, opportunity, company),
      );
    } catch (error) {
      this.toasts.unlessTold(error);
      return;
    }
    this.toasts.success('Opportunity Deleted', 'Opportunity Deleted successfully');
    await this.store.deleteOne(opportunity);
    this.refreshNeeded.next();
  }
}
