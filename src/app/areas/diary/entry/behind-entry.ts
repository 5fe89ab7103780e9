import { inject, Service } from '@angular/core';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { DiaryEntry } from './diary-entry';

/** The ways from an entry to what it stands for. */
@Service()
export class BehindEntry {
  private readonly toasts = inject(MarloToastsService);

  async openTasks({ taskListId }: DiaryEntry): Promise<void> {
    this.toasts.info('Not Available', `Task List ${taskListId} can't be opened yet`);
    return Promise.resolve();
  }

  /** Gives whether the user has changed it in the back office. */
  async openOpportunity({ refNo }: DiaryEntry): Promise<boolean> {
    this.toasts.info('Not Available', `Opportunity ${refNo} can't be opened yet`);
    return Promise.resolve(false);
  }
}
