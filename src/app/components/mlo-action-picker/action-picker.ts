/** [prefix, name] in the icon font ("fas", "far", "fab"), or the name of an Ionic icon. */
export type IconName = string | readonly [prefix: string, name: string];

export interface ActionPickerAction {
  text: string;
  detail?: string;
  icon?: IconName;
  iconColor?: string;
  endIcon?: IconName;
  endIconColor?: string;
  /** Runs after the picker has closed. */
  handler?: () => void;
}

export interface ActionPickerActionGroup {
  actions: ActionPickerAction[];
  addDivider?: boolean;
  header?: string;
}
