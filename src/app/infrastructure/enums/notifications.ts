/** What a push notification is about. */
export const MarloNotificationType = {
  test: '0',
  approvals: '1',
  diaryEntryAmended: '2',
  diaryEntryDeleted: '3',
  opportunityDeleted: '4',
  opportunityAmended: '5',
  taskDeleted: '6',
  taskAmended: '7',
} as const;
export type MarloNotificationType = (typeof MarloNotificationType)[keyof typeof MarloNotificationType];
