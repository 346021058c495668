import { expect, it } from 'vitest'
import { factsOfPage, factsOfText, logoOfPage } from './brandFacts'

const page = `<html><head><title>Handmade tableware | Halden Ceramics</title>
<meta content="Plates &amp; bowls from Oslo" name="description"><meta name="theme-color" content="#33483F">
<link rel="icon" href="/icon.png"><link rel="apple-touch-icon" href="/big.png">
<script type="application/ld+json">{ not json</script>
<script type="application/ld+json">{"@graph": [{"@type": "WebSite", "name": "Site"}, {"@type": "LocalBusiness",
 "name": "Halden Ceramics", "address": {"streetAddress": "Kilngata 4", "addressLocality": "Oslo"}}]}</script>
<style>a { color: #C0532D } b { color: #c0532d } i { color: #fff; background: #eee }</style></head>
<body><a href="mailto:hello@halden.example?subject=Hi">Write</a><a href='tel:+4722000000'>Call</a></body></html>`

it('reads a company from its page', () => {
  expect(factsOfPage(page, 'https://halden.example/en')).toEqual({
    companyName: 'Halden Ceramics',
    description: 'Plates & bowls from Oslo',
    website: 'https://halden.example',
    email: 'hello@halden.example',
    phone: '+4722000000',
    address: 'Kilngata 4, Oslo',
    industry: undefined,
    primaryColor: '#33483f',
    secondaryColor: '#c0532d',
  })
  expect(logoOfPage(page, 'https://halden.example/en')).toBe('https://halden.example/big.png')
})

it('makes nothing up for a page that says nothing', () => {
  const facts = Object.entries(factsOfPage('<p>&#9999999999;</p>', 'https://empty.example'))
  expect(facts.filter(([, fact]) => fact !== undefined)).toEqual([['website', 'https://empty.example']])
})

it('reads a letterhead', () => {
  const text = 'Halden Ceramics\nKilngata 4, 0150 Oslo\nTel. +47 22 00 00 00\nhello@halden.example\nwww.halden.example'
  expect(factsOfText(text)).toEqual({
    companyName: 'Halden Ceramics',
    address: 'Kilngata 4, 0150 Oslo',
    phone: '+47 22 00 00 00',
    email: 'hello@halden.example',
    website: 'https://www.halden.example',
  })
})

it.each(['a', 'a.', '<', '<title>', '<style>', '<meta a', '<script application/ld+json', '<a href="', '&', ' ', '('])(
  'reads a million letters of "%s" without keeping anybody waiting',
  (piece) => {
    const text = piece.repeat(1_000_000 / piece.length)
    const start = performance.now()
    factsOfPage(`<title>${text}</title><meta ${text}>${text}`, 'https://hostile.example')
    logoOfPage(text, 'https://hostile.example')
    factsOfText(text)
    // Looking through it again and again would take minutes.
    expect(performance.now() - start).toBeLessThan(5000)
  },
)
