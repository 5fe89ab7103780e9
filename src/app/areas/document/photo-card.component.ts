import { Component, computed, inject, input, output, resource } from '@angular/core';
import { LongPressDirective } from '../../components/long-press.directive';
import { MarloIconComponent } from '../../components/mlo-icon/mlo-icon.component';
import { MarloAttachmentService } from '../../services/document/marlo-attachment.service';
import type { Photo } from '../../services/document/photo';

/** A photo in the gallery. Loads its image when it is rendered. */
@Component({
  selector: 'app-photo-card',
  imports: [LongPressDirective, MarloIconComponent],
  template: `
    <button
      type="button"
      [attr.aria-pressed]="selected()"
      (mloLongPress)="pressed.emit()"
      (click)="tapped.emit(picture())"
    >
      @if (!stored.isLoading()) {
        <img alt="Photo" draggable="false" [src]="picture() || './assets/img/notfound.png'" />
      }
      @if (selected()) {
        <mlo-icon name="checkmark-circle" color="primary" />
      }
    </button>
  `,
  styleUrl: './photo-card.component.css',
  host: { '[class.selected]': 'selected()' },
})
export class PhotoCardComponent {
  private readonly attachments = inject(MarloAttachmentService);

  readonly photo = input.required<Photo>();
  readonly selected = input(false);
  /** Emits the photo's image. */
  readonly tapped = output<string>();
  readonly pressed = output();

  protected readonly stored = resource({
    params: () => (this.photo().imageData ? undefined : this.photo().uuid),
    loader: ({ params }) => this.attachments.getPicture(params),
  });
  protected readonly picture = computed(() => this.photo().imageData || (this.stored.value() ?? ''));
}
