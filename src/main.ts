import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app/app.component';
import { appConfig } from './app/app.config';
import { startDatabaseEngine } from './app/platform/database';
import { showStartFailure } from './app/platform/start-failure';
import { lightenStatusBar } from './app/platform/status-bar';

void lightenStatusBar();
startDatabaseEngine()
  .then(() => bootstrapApplication(AppComponent, appConfig))
  .catch(showStartFailure);
