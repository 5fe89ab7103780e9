import { provideRouter } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular';

export default [
  provideRouter([]),
  provideIonicAngular({ mode: 'md', animated: false, innerHTMLTemplatesEnabled: true, useSetInputAPI: true }),
];
