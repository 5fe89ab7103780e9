import { Component, computed, inject, resource, signal } from '@angular/core';
import { IonButton, IonContent, IonInput, IonToggle, IonToolbar } from '@ionic/angular';
import { BoundTextDirective } from '../../../components/bound-text.directive';
import { MarloAnimationService } from '../../../components/marlo-animation.service';
import { MarloDatePickerComponent } from '../../../components/mlo-date-picker/mlo-date-picker.component';
import { MarloDocumentHeaderComponent } from '../../../components/mlo-document-header/mlo-document-header.component';
import { MarloFormFieldComponent } from '../../../components/mlo-form-field.component';
import { MarloProblemBarComponent } from '../../../components/mlo-problem-bar/mlo-problem-bar.component';
import { requiredError, type Problem } from '../../../components/mlo-problem-bar/problem';
import { MarloSegmentsComponent } from '../../../components/mlo-segments/mlo-segments.component';
import { FieldOptions } from '../../../components/mlo-select/field-options';
import { MarloSelectComponent } from '../../../components/mlo-select/mlo-select.component';
import { DefaultCheckedStatus } from '../../../infrastructure/enums/company-parameters';
import { dayField, field } from '../../../infrastructure/utils/field';
import { html } from '../../../infrastructure/utils/html';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloIdentityService } from '../../../services/account/marlo-identity.service';
import { MarloAlertService } from '../../../services/overlays/marlo-alert.service';
import { MarloEmployeesPickListService } from '../../../services/reference/marlo-employees-pick-list.service';
import { PickListRefreshPackage } from '../../../services/reference/pick-list-refresh-package';
import { MarloTimeSheetSummaryComponent } from '../lines/mlo-time-sheet-summary.component';
import { MarloTimeSheetsService } from '../sheet/marlo-time-sheets.service';
import { generateDescription } from '../sheet/tax-week';
import type { TimeSheet } from '../sheet/time-sheet';
import { TimeSheetStore } from '../sheet/time-sheet-store';

/** The first tab of an open time sheet: whose week it is, and under which reference it goes to payroll. */
@Component({
  selector: 'app-time-sheet-header',
  imports: [
    BoundTextDirective,
    IonButton,
    IonContent,
    IonInput,
    IonToggle,
    IonToolbar,
    MarloDatePickerComponent,
    MarloDocumentHeaderComponent,
    MarloFormFieldComponent,
    MarloProblemBarComponent,
    MarloSegmentsComponent,
    MarloSelectComponent,
    MarloTimeSheetSummaryComponent,
  ],
  templateUrl: './time-sheet-header.page.html',
  styleUrl: './time-sheet-header.page.css',
})
export class TimeSheetHeaderPage {
  private readonly alerts = inject(MarloAlertService);
  private readonly animations = inject(MarloAnimationService);
  private readonly employeeList = inject(MarloEmployeesPickListService);
  protected readonly sheets = inject(MarloTimeSheetsService);
  private readonly store = inject(TimeSheetStore);
  private readonly user = inject(MarloIdentityService).userEmployeeRecord;
  private readonly currentCompany = inject(MarloCompanyService).currentCompany;

  protected readonly DefaultCheckedStatus = DefaultCheckedStatus;
  protected readonly company = computed(() => this.currentCompany()!);
  protected readonly timeSheet = this.sheets.currentTimeSheet;

  protected readonly segments = [
    { value: 'header', text: 'Header' },
    { value: 'summary', text: 'Summary' },
  ] as const;
  protected readonly showSegment = signal<'header' | 'summary'>('header');

  protected readonly employees = new FieldOptions(skipServerCall => this.refreshEmployees(skipServerCall));
  protected readonly employeeGuardPrompt =
    'Changing Employee will also update each of the Lines already entered for this Time Sheet.';

  private readonly openSheet = computed(() => this.timeSheet()!);
  private readonly edit: typeof this.sheets.edit = change => this.sheets.edit(change);
  protected readonly date = dayField(this.openSheet, this.edit, 'date');
  protected readonly internalReference = field(this.openSheet, this.edit, 'internalReference');
  protected readonly description = field(this.openSheet, this.edit, 'description');
  protected readonly documentChecked = field(this.openSheet, this.edit, 'documentChecked');

  protected readonly referenceValid = computed(() => {
    const { length } = this.timeSheet()!.description;
    return length > 0 && length <= 10;
  });
  protected readonly internalRefValid = computed(
    () => !this.company().internalRefRequired || !!this.timeSheet()!.internalReference,
  );
  /** Whether another sheet in the outbox has the same employee and week. */
  private readonly weekNumberClash = resource({
    params: computed(() => this.timeSheet(), { equal: isForSameWeek }),
    loader: ({ params: sheet }) => this.store.checkForClash(sheet),
  });
  protected readonly problems = computed(() => {
    const sheet = this.timeSheet();
    if (!sheet || sheet._hasBeenSent) return [];
    const problems: Problem[] = [];
    if (this.weekNumberClash.hasValue() && this.weekNumberClash.value())
      problems.push({
        text: html`There is already a Time Sheet in the Outbox for <strong>${this.employeeName()}</strong>, Week
          ${sheet.weekNumber}`,
        color: 'danger',
      });
    if (!sheet.date) problems.push(requiredError('Date'));
    if (!this.referenceValid()) problems.push(requiredError('Time Sheet Reference'));
    if (!this.internalRefValid()) problems.push(requiredError('Internal Reference'));
    if (!sheet.lines.length) problems.push(requiredError('At least one Line'));
    return problems;
  });
  private readonly employeeName = computed(() => {
    const known = this.employees.options()?.find(({ value }) => value === this.timeSheet()?.employeeId);
    return known?.description ?? 'this employee';
  });

  /** Runs at every visit, since employees may have been downloaded in another tab. */
  ionViewWillEnter(): void {
    void this.employees.load();
  }

  private async refreshEmployees(skipServerCall: boolean): Promise<PickListRefreshPackage> {
    const refreshed = await this.employeeList.refreshPickList(skipServerCall);
    if (!this.company().processOwnTimeSheetsOnly) return refreshed;
    const disabledReason = 'You can only process your own Time Sheets.';
    const options = refreshed.options.map(option =>
      option.value === this.user()?.uuid ? option : { ...option, disabledReason },
    );
    return new PickListRefreshPackage(options, refreshed.refreshDate);
  }

  protected async generateDescription(): Promise<void> {
    const { date, description } = this.timeSheet()!;
    if (!date) return this.alerts.tell('Auto-Reference', 'Please choose a date first');
    const generated = generateDescription(date);
    const mayReplace =
      !description ||
      description === generated ||
      (await this.alerts.ask(
        'Auto-Reference',
        html`This Time Sheet's <strong>Reference</strong> is not empty. <br /><br />Are you sure you want to replace it?`,
        'Replace',
      ));
    if (!mayReplace) return;
    this.description.set(generated);
    this.animations.flashField('ts-description');
  }
}

function isForSameWeek(sheet: TimeSheet | undefined, other: TimeSheet | undefined): boolean {
  return (
    sheet?.uuid === other?.uuid && sheet?.employeeId === other?.employeeId && sheet?.weekNumber === other?.weekNumber
  );
}
