import { expect, it } from 'vitest'
import { elementLink } from './elementLink'

it.each([
  ['halden.example', 'https://halden.example'],
  [' https://halden.example/shop?a=1 ', 'https://halden.example/shop?a=1'],
  ['post@halden.example', 'mailto:post@halden.example'],
  ['mailto:post@halden.example', 'mailto:post@halden.example'],
  ['tel:+47 22 33 44 55', 'tel:+4722334455'],
  ['javascript:alert(1)', undefined],
  ['JavaScript:alert(1).x', undefined],
  [' java\tscript:alert(1)', undefined],
  ['data:text/html,<b>x</b>', undefined],
  ['halden', undefined],
  ['', undefined],
])('leads from "%s" to %s', (text, address) => expect(elementLink(text)).toBe(address))
