import { expect, it } from 'vitest'
import { member } from '~/tools/testPeople'
import { lookOfSite, sheetsOf } from './siteLook'

const page = `<title>Havn | Home</title><link rel="stylesheet" href="/site.css"><meta property="og:image" content="/front.jpg">
<style>h1 { font-family: "Playfair Display", serif; color: #B9563A }</style><h1>By the <b>harbour</b></h1><h2>Menu</h2><h2>Menu</h2>
<img src="data:image/png;base64,AA"><img src="fish.jpg"><p style="font-family: var(--body)">Open</p>`

it('reads how a website looks and speaks', () => {
  const address = 'https://havn.example/en/'
  expect(sheetsOf(page, address)).toEqual(['https://havn.example/site.css'])
  expect(lookOfSite(page, 'a { color: #33483f; font-family: Lora } b { font-family: Lora }', address)).toMatchObject({
    headings: ['By the harbour', 'Menu'],
    colors: ['#b9563a', '#33483f'],
    fonts: ['Lora', 'Playfair Display'],
    images: ['https://havn.example/front.jpg', 'https://havn.example/en/fish.jpg'],
  })
})

it('refuses addresses that are not public', async () => {
  const client = await member('aiko')
  for (const url of ['http://127.0.0.1:5432', '192.168.1.1', 'file:///etc/passwd']) {
    // oxlint-disable-next-line no-await-in-loop -- each says by itself whether it is refused
    const { data, error } = await client.functions.invoke('scrape-website-for-design', { body: { url } })
    expect([data, error?.context?.status >= 400], url).toEqual([null, true])
  }
})
