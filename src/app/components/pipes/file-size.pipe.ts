import { Pipe, type PipeTransform } from '@angular/core';

const prefixes = ['', 'k', 'M', 'G', 'T'];

@Pipe({ name: 'fileSize' })
export class FileSizePipe implements PipeTransform {
  transform(bytes: number | '' | null | undefined): string {
    let size = bytes || 0;
    let power = 0;
    for (; size >= 1000 && power < prefixes.length - 1; power++) size /= 1000;
    return `${Math.round(size * 10) / 10} ${prefixes[power]}B`;
  }
}
