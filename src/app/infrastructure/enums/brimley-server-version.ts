/** The lowest back-office version that offers each feature. */
export const BrimleyServerVersion = {
  plantHire: '21.2.12',
  timeSheets: '22.0.0',
  purchaseOrders: '23.0.0',
  contractEnquiry: '24.0.0',
  approvals: '25.0.1',
  approvalsWithFinal: '25.0.16',
  approvalsOctoberRethink: '25.1.17',
  approvalFiles: '25.3.0',
  diaryModule: '26.0.59',
  opportunitiesModule: '26.5.22',
  tasksModule: '27.0.25',
  tasksVivovOvevavLinks: '27.1.35',
} as const;
export type BrimleyServerVersion = (typeof BrimleyServerVersion)[keyof typeof BrimleyServerVersion];
