import { expect, it } from 'vitest'
import { parseDelimitedText } from './parseDelimitedText'

it.each([
  ['quotes with all signs', 'a,b\n"x, ""y""\nz",2', ['a', 'b'], [['x, "y"\nz', '2']]],
  ['Windows line ends and a last line without one', '\uFEFFa\tb\r\n1\t2\r\n3', ['a', 'b'], [['1', '2'], ['3']]],
  ['empty lines at the end', 'a;b\n1;2\n;\n\n  \n', ['a', 'b'], [['1', '2']]],
  [
    'quotes within a cell',
    'a\tb\n5" pipe\t3\n7" pipe\t4',
    ['a', 'b'],
    [
      ['5" pipe', '3'],
      ['7" pipe', '4'],
    ],
  ],
  ['nothing', ' \n', [], []],
])('reads %s', (_, text, headers, rawRows) => {
  expect(parseDelimitedText(text)).toMatchObject({ headers, rawRows })
})

it('fills short lines, and lets the later of two columns with one name count', () => {
  expect(parseDelimitedText(' a ,b,a\n1, 2 ,3\n4').rows).toEqual([
    { a: '3', b: '2' },
    { a: '', b: '' },
  ])
})
