export const StorageCleanerMode = {
  safe: 0,
  trash: 1,
} as const;
export type StorageCleanerMode = (typeof StorageCleanerMode)[keyof typeof StorageCleanerMode];
