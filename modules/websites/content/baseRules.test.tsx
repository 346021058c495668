import { expect, it } from 'vitest'
import { styleSheetOf } from '~/shared/builder/pages/styleSheetOf'
import { withBase } from './baseRules'
import { emptyWebsite } from './newWebsite'

it('puts the base below the rules of sites that have none, and leaves all others as they are', () => {
  const own = { selectors: ['site-button'], style: { color: 'red' } }
  const { styles } = withBase({ ...emptyWebsite('Home'), styles: [own] })
  const sheet = styleSheetOf(typeof styles === 'string' ? [] : styles)
  expect(sheet).toMatch(/^\*[^]*body\{[^}]*margin:0[^]*h1\{font-size:64px;?\}[^]*\.site-button\{color:red;?\}$/)
  for (const kept of [styles, 'body{color:red}']) {
    expect(withBase({ ...emptyWebsite('Home'), styles: kept }).styles).toBe(kept)
  }
})
