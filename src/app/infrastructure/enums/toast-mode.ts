export const ToastMode = {
  success: 0,
  error: 1,
  warning: 2,
  info: 3,
} as const;
export type ToastMode = (typeof ToastMode)[keyof typeof ToastMode];
