import { Component } from '@angular/core';
import { MarloIconComponent } from '../app/components/mlo-icon/mlo-icon.component';

@Component({
  selector: 'app-icon-examples',
  imports: [MarloIconComponent],
  template: `<mlo-icon name="home" />`,
})
export class IconExamplesComponent {}
