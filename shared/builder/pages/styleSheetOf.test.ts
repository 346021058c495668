import { expect, it } from 'vitest'
import { styleSheetOf } from './styleSheetOf'

it('writes rules as the builder stores them, those for small screens last', () => {
  const phone = { mediaText: '(max-width: 479px)', atRuleType: 'media' }
  const rules = [
    { selectors: ['button'], style: { color: 'red' }, ...phone },
    { selectors: [], selectorsAdd: 'h1, h2', style: { 'font-size': '40px', '__p-x': 'none' } },
    { selectors: ['#iab'], style: { color: 'blue' }, mediaText: '(max-width: 991px)', atRuleType: 'media' },
    { selectors: [{ name: 'a', type: 1 }, 'b'], state: 'hover', style: { color: 'red', width: ['1px', '2px'] } },
    { selectors: ['#i2'] },
    { selectors: ['#i3'], style: { color: 'green' }, ...phone },
  ]
  expect(styleSheetOf(rules)).toBe(
    'h1, h2{font-size:40px;}.a.b:hover{color:red;width:1px;width:2px;}\n@media (max-width: 991px){#iab{color:blue;}}\n@media (max-width: 479px){.button{color:red;}#i3{color:green;}}',
  )
})
