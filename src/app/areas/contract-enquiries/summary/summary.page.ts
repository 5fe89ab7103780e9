import { Component, computed, inject, signal } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import {
  IonBackButton,
  IonButtons,
  IonContent,
  IonHeader,
  IonSpinner,
  IonTitle,
  IonToolbar,
  Platform,
  type ViewDidEnter,
  type ViewDidLeave,
} from '@ionic/angular';
import { MarloSegmentsComponent, type Segment } from '../../../components/mlo-segments/mlo-segments.component';
import { MarginPercentCalculationBasis } from '../../../infrastructure/enums/company-parameters';
import { ScreenOrientation } from '../../../platform/screen-orientation';
import { MarloCompanyService } from '../../../services/account/marlo-company.service';
import { MarloLayoutService } from '../../../services/app/marlo-layout.service';
import { MarloToastsService } from '../../../services/overlays/marlo-toasts.service';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';
import { MarloContractEnquiryService } from '../enquiry/marlo-contract-enquiry.service';
import { ChartComponent } from './chart.component';
import { buildChartOptions } from './charts';
import { ContractEnquiryRevenueRowComponent } from './contract-enquiry-revenue-row.component';
import { figuresOf, revenueColumns } from './figures';

type Section = 'costs' | 'revenue' | 'margin';

/** A contract's costs, revenue and margin. This page rotates with the device. */
@Component({
  selector: 'app-summary',
  imports: [
    ChartComponent,
    ContractEnquiryRevenueRowComponent,
    IonBackButton,
    IonButtons,
    IonContent,
    IonHeader,
    IonSpinner,
    IonTitle,
    IonToolbar,
    MarloSegmentsComponent,
  ],
  templateUrl: './summary.page.html',
  styleUrl: './summary.page.css',
})
export class SummaryPage implements ViewDidEnter, ViewDidLeave {
  private readonly company = inject(MarloCompanyService).currentCompany;
  private readonly enquiries = inject(MarloContractEnquiryService);
  private readonly isDark = inject(MarloLayoutService).isDark;
  private readonly isTablet = inject(Platform).is('tablet');
  private readonly orientation = inject(ScreenOrientation);
  private readonly route = inject(ActivatedRoute);
  private readonly toasts = inject(MarloToastsService);

  protected readonly isMasked = signal(true);
  protected readonly enquiry = signal<ContractEnquiry | null>(null);
  protected readonly figures = computed(() => {
    const basis = this.company()?.marginPercentCalculationBasis ?? MarginPercentCalculationBasis.cost;
    return this.enquiry() && figuresOf(this.enquiry()!, basis);
  });
  protected readonly charts = computed(() => this.enquiry() && buildChartOptions(this.enquiry()!, this.isDark()));

  protected readonly sections: readonly Segment<Section>[] = [
    { value: 'costs', text: 'Costs' },
    { value: 'revenue', text: 'Revenue' },
    { value: 'margin', text: 'Margin' },
  ];
  protected readonly displayMode = signal<Section>('costs');
  protected readonly revenueColumns = revenueColumns;
  protected readonly useCompactLayout = computed(() => !this.isTablet && !this.orientation.isLandscape());

  ionViewDidEnter(): void {
    void this.orientation.unlock();
    void this.read();
  }

  /** Not in `ionViewWillLeave`: a swipe back can still be cancelled, and the page must not rotate during it. */
  ionViewDidLeave(): void {
    void this.orientation.lockToPortrait();
  }

  private async read(): Promise<void> {
    try {
      this.enquiry.set(await this.enquiries.getOne(String(this.route.snapshot.params['id'])));
    } catch (error) {
      this.toasts.reportError(error);
    }
    this.isMasked.set(false);
  }
}
