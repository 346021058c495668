import { expect, it } from 'vitest'
import { fillIn } from '~/packages/core/automations/placeholders'
import { fillNames } from '~/packages/core/mail/fillNames'
import { fillSignature } from '~/packages/core/mail/fillSignature'
import { buildSignatureVariables } from '~/packages/core/mail/signatureVariables'
import { canonicalFamilyKey } from '~/packages/core/documents/fontNames'
import { drawCampaignMail } from '~/packages/core/marketing/campaignMail'
import { offerGaps } from '~/packages/core/people/recruitment'
import { replaceElements, replaceMarked } from './replaceMarkup'
import { lineOf, textOf } from './textOf'

it.each([
  ['<p>Hei <b>Åse</b>,</p><p>5 &lt; 6&nbsp;&amp; done<br/>Bye</p>', 'Hei Åse,\n\n5 < 6 & done\nBye'],
  ['<head><title>No</title></head><style>p { a: b }</style><div>Yes</div>', 'Yes'],
  ['a<!-- no > no --><script>if (a < b) no()</script>b', 'a b'],
  ['5 < 6 <i>and</i> <a title="<no">yes</a>', '5 < 6 and yes'],
  ['Never <closed', 'Never <closed'],
])('reads the words of %s', (html, text) => {
  expect(textOf(html)).toBe(text)
  expect(lineOf(html)).toBe(text.replaceAll(/\s+/g, ' '))
})

it('writes something else in place of elements and marks, and leaves alone what never ends', () => {
  const bold = (html: string) =>
    replaceElements(html, 'b', (attributes, inside) => (attributes ? undefined : `*${inside}*`))
  expect(bold('<b>a</b><B>c</B> <b x>d</b> <br><b>e')).toBe('*a**c* <b x>d</b> <br><b>e')
  expect(replaceMarked('a[b]c[d]e[f', ['[', ']'], (inside) => `(${inside})`)).toBe('a(b)c(d)e[f')
})

const around = { postalAddress: '', preferences: '', linkTo: String }
it.each<[string, (text: string) => unknown, string]>([
  ['a mail of openings', lineOf, '<'],
  ['a mail of comments', textOf, '<!--'],
  ['a mail of heads', textOf, '<head>'],
  ['a campaign of links', (html) => drawCampaignMail(html, null, around), '<a href="https://'],
  ['a campaign of tags', (html) => drawCampaignMail(html, null, around), '<a '],
  ['a campaign of pictures', (html) => drawCampaignMail(html, null, around), '<img '],
  ['a title of braces', (text) => fillIn(`{{${text}`, String), ' '],
  ['a mail of braces', (text) => fillNames(`{{${text}`, {}), ' '],
  ['a signature of gaps', (html) => fillSignature(html, buildSignatureVariables({}, {})), '<br>{{a}}'],
  ['a signature of one long gap', (html) => fillSignature(`<br>${html}a`, buildSignatureVariables({}, {})), '{{a}} '],
  ['an offer of wages', offerGaps, 'pay '],
  ['a typeface of weights', (name) => canonicalFamilyKey(`${name.slice(0, 1000)}-x`), '-extralight'],
])('reads %s in a moment', (_what, read, piece) => {
  const text = piece.repeat(200_000 / piece.length)
  const start = performance.now()
  read(text)
  expect(performance.now() - start).toBeLessThan(2000)
})
