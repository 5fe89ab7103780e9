import { parameterLimit } from './sql';
import { code, flag, money, number, orNone, orNoneIfEmpty, Table, text } from './table';

const LineType = { labour: 1, materials: 2 } as const;
type LineType = (typeof LineType)[keyof typeof LineType];

class Line {
  uuid = '';
  orderUuid = '';
  text = '';
  quantity = 0;
  price = 0;
  isNew = true;
  type: LineType = LineType.labour;
  dueDate: string | null = null;
  projectId: number | null = null;
}

const lineTable = new Table(
  'Line',
  () => new Line(),
  column => ({
    uuid: column('uuid', text),
    id: column('uuid', text),
    orderUuid: column('orderUuid', text),
    lineText: column('text', text),
    quantity: column('quantity', number),
    price: column('price', money),
    isNew: column('isNew', flag),
    type: column('type', code(LineType)),
    dueDate: column('dueDate', orNoneIfEmpty(text, '1900-01-01')),
    projectId: column('projectId', orNone(number)),
  }),
  'orderUuid',
);

const aLine = (change: Partial<Line>) => Object.assign(new Line(), { uuid: 'a', orderUuid: 'o' }, change);

describe('a table', () => {
  it('reads back what it has written', () => {
    const line = aLine({ text: 'Sand', quantity: 2.5, price: 0.1 + 0.2, isNew: false, type: 2, dueDate: '2026-05-01' });
    const row = lineTable.write(line);
    expect(row).toMatchObject({ id: 'a', lineText: 'Sand', price: '0.30', isNew: 0, projectId: null });
    expect(lineTable.read(row)).toEqual({ ...line, price: 0.3 });
  });

  it('reads the column formats of all engines and earlier versions', () => {
    const row = { uuid: 'a', id: null, price: '12.0', quantity: '', isNew: null, type: '2', dueDate: '1900-01-01' };
    expect(lineTable.read(row)).toEqual(
      aLine({ orderUuid: '', price: 12, quantity: 0, isNew: false, type: 2, dueDate: null }),
    );
    expect(lineTable.read({ ...row, type: 9 }).type).toBe(9);
    expect(lineTable.read({ ...row, type: null }).type).toBe(LineType.labour);
  });

  it('splits inserts to stay within the parameter limit', () => {
    const statements = lineTable.replace(Array.from({ length: 250 }, (_, i) => aLine({ uuid: `${i}` })));
    expect(statements.map(({ values }) => values!.length / lineTable.columns.length)).toEqual([99, 99, 52]);
    expect(statements.every(({ values }) => values!.length <= parameterLimit)).toBe(true);
    expect(lineTable.replace([])).toEqual([]);
  });

  it('assigns children to the parent that they are saved with', () => {
    const [remove, insert] = lineTable.replaceChildren('p', [aLine({ orderUuid: 'another' })]);
    expect(remove!.sql).toContain('DELETE FROM Line WHERE orderUuid');
    expect(insert!.values![2]).toBe('p');
  });
});
