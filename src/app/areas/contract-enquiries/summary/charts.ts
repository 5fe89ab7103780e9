import { formatNumber } from '@angular/common';
import type { ChartConfiguration } from 'chart.js';
import { toWhole } from '../../../infrastructure/utils/money';
import type { ContractEnquiry } from '../enquiry/contract-enquiry';
import { shareOf } from './figures';
import { MarloColour } from './marlo-colour';

interface Figure {
  readonly label: string;
  readonly value: number;
  readonly colour: MarloColour;
}

/** A chart, and its text for screen readers. */
export interface Chart {
  readonly label: string;
  readonly config: ChartConfiguration<'bar'> | ChartConfiguration<'doughnut'>;
}

const green = new MarloColour(0, 117, 92);
const blue = new MarloColour(73, 150, 205);
const grey = new MarloColour(221, 221, 221);
const purple = new MarloColour(118, 21, 82);
/** Replaces `purple` in the dark theme, where that is hard to see. */
const lightPurple = new MarloColour(196, 94, 154);

const legend = { boxHeight: 8, padding: 16, pointStyle: 'circle', usePointStyle: true } as const;

/** The five charts of a summary. */
export function buildChartOptions(enquiry: ContractEnquiry, isDark: boolean) {
  return {
    costBars: costBars(enquiry, isDark),
    costRing: costRing(enquiry),
    revenueRing: revenueRing(enquiry),
    currentMarginBars: currentMarginBars(enquiry, isDark),
    estimatedMarginBars: estimatedMarginBars(enquiry, isDark),
  };
}

function costBars(enquiry: ContractEnquiry, isDark: boolean): Chart {
  return bars('x', [
    { label: 'Estimated Costs', value: enquiry.estimatedCostTotal ?? 0, colour: purpleOn(isDark) },
    { label: 'Purchase Orders', value: enquiry.purchaseOrderPriceTotal ?? 0, colour: green },
    { label: 'Actual Costs', value: enquiry.actualCostPriceTotal ?? 0, colour: blue },
  ]);
}

function costRing({ actualCostPriceTotal, estimatedCostTotal }: ContractEnquiry): Chart {
  const share = shareOf(actualCostPriceTotal ?? 0, estimatedCostTotal ?? 0);
  const spent = share === null ? Infinity : share * 100;
  const unspent = Math.max(100 - spent, 0);
  return ring('% Estimated Costs Spent', [
    { label: share === null ? 'n/a Spent' : `${toWhole(spent)}% Spent`, value: Math.min(spent, 100), colour: green },
    { label: `${toWhole(unspent)}% Unspent`, value: unspent, colour: grey },
  ]);
}

function revenueRing({ totalRevenueGrossValue, estimatedRevenueTotal }: ContractEnquiry): Chart {
  const share = shareOf(totalRevenueGrossValue ?? 0, estimatedRevenueTotal ?? 0) ?? Infinity;
  const invoiced = Math.min(share * 100, 100);
  const notInvoiced = Math.max(100 - invoiced, 0);
  return ring('% Estimated Revenue Invoiced', [
    { label: `${formatNumber(invoiced, 'en', '1.2-2')}% Invoiced`, value: invoiced, colour: green },
    { label: `${formatNumber(notInvoiced, 'en', '1.2-2')}% Not Invoiced`, value: notInvoiced, colour: grey },
  ]);
}

function currentMarginBars(enquiry: ContractEnquiry, isDark: boolean): Chart {
  return bars('y', [
    amount('Revenue', enquiry.totalRevenueNetValue, purpleOn(isDark)),
    amount('Costs', enquiry.actualCostPriceTotal, green),
  ]);
}

function estimatedMarginBars(enquiry: ContractEnquiry, isDark: boolean): Chart {
  return bars('y', [
    amount('Est. Rev', enquiry.estimatedRevenueTotal, purpleOn(isDark)),
    amount('Est. Cost', enquiry.estimatedCostTotal, green),
  ]);
}

function purpleOn(isDark: boolean): MarloColour {
  return isDark ? lightPurple : purple;
}

function amount(name: string, given: number | null, colour: MarloColour): Figure {
  const value = given ?? 0;
  return { label: `${name}: £${toWhole(value)}`, value, colour };
}

/** Abbreviates amounts, such as "200K" and "1.5M". */
const short = new Intl.NumberFormat('en-GB', { notation: 'compact' });

/** Vertical bars for "x", horizontal ones for "y". */
function bars(indexAxis: 'x' | 'y', figures: readonly Figure[]): Chart {
  const names = { grid: { display: false }, ticks: { display: false } };
  const amounts = {
    beginAtZero: true,
    title: { display: true, text: '£ GBP' },
    ticks: { maxTicksLimit: 6, precision: 0, callback: (value: number | string) => short.format(+value).toLowerCase() },
    // A thicker zero line makes losses stand out.
    grid: { lineWidth: ({ tick }: { tick?: { value: number } }) => (tick?.value === 0 ? 2 : 0.5) },
  };
  const datasets = figures.map(({ label, value, colour }) => {
    const color = cssOf(colour);
    return { label, data: [value], backgroundColor: color, borderColor: color, maxBarThickness: 96 };
  });
  return chart(figures, {
    type: 'bar',
    data: { labels: [''], datasets },
    options: {
      indexAxis,
      scales: indexAxis === 'x' ? { x: names, y: amounts } : { x: amounts, y: names },
      plugins: { legend: { position: 'bottom', labels: legend } },
    },
  });
}

function ring(title: string, parts: readonly Figure[]): Chart {
  return chart(parts, {
    type: 'doughnut',
    data: {
      labels: parts.map(({ label }) => label.split(/ (.*)/, 2)), // in two lines, or a small phone cuts them off
      datasets: [
        {
          data: parts.map(({ value }) => toWhole(value)),
          backgroundColor: parts.map(({ colour }) => cssOf(colour)),
          borderWidth: 0, // white by default, even in the dark theme
        },
      ],
    },
    options: {
      cutout: '64%',
      plugins: {
        legend: { position: 'right', labels: legend },
        title: { display: true, position: 'bottom', text: title },
      },
    },
  });
}

function chart(figures: readonly Figure[], config: Chart['config']): Chart {
  return { label: figures.map(({ label }) => label).join(', '), config };
}

function cssOf(colour: MarloColour): string {
  return `rgb(${colour.stringify()})`;
}
