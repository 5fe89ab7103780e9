/** Number of characters that even a slow phone parses without a noticeable pause. */
const lengthOfStep = 250_000;

/** Like `JSON.parse` for a large object, but parses its lists in steps so that the UI stays responsive. */
export async function parseInSteps(text: string): Promise<object> {
  const lists: unknown[][] = [];
  let outline = ''; // the text without the contents of the lists
  let read = 0;
  const readList = (end: number) => {
    for (const entry of JSON.parse(`[${text.slice(read, end)}]`) as unknown[]) lists.at(-1)!.push(entry);
    read = end;
  };

  let isInList = false;
  for (let i = 0, depth = 0; i < text.length; i++) {
    const mark = text[i];
    if (mark === '"') i = endOfString(text, i);
    else if (mark === '{' || mark === '[') {
      if (++depth !== 2 || mark === '{') continue;
      isInList = true;
      lists.push([]);
      outline += text.slice(read, i + 1);
      read = i + 1;
    } else if (mark === '}' || mark === ']') {
      if (--depth !== 1 || !isInList) continue;
      readList(i);
      isInList = false;
    } else if (mark === ',' && isInList && depth === 2 && i - read > lengthOfStep) {
      readList(i);
      read++;
      await new Promise(resolve => setTimeout(resolve));
    }
  }
  const fields = JSON.parse(outline + text.slice(read)) as Record<string, unknown>;
  for (const name of Object.keys(fields)) if (Array.isArray(fields[name])) fields[name] = lists.shift();
  return fields;
}

function endOfString(text: string, start: number): number {
  let end = start;
  do end = text.indexOf('"', end + 1);
  while (end > 0 && isEscaped(text, end));
  return end < 0 ? text.length : end;
}

function isEscaped(text: string, position: number): boolean {
  let before = position;
  while (text[before - 1] === '\\') before--;
  return (position - before) % 2 === 1;
}
