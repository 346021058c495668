import { expect, it } from 'vitest'
import { addressesIn } from './missingPages'

it('finds the addresses to which all readers of a mail are led', () => {
  const mail = `<a href="https://kiln.example/june">See <b>June</b></a> <a href="https://kiln.example/june">Again</a>
    <a href="https://kiln.example/{{contact.id}}">Yours</a> <a href="{{unsubscribe_url}}">Leave</a>
    <a href="mailto:a@kiln.example">Write</a> <a href="https://shop.example"><img src="/cup.png" alt="Cup"></a>`
  expect([...addressesIn(mail)]).toEqual([
    ['https://kiln.example/june', 'See June'],
    ['https://shop.example', 'https://shop.example'],
  ])
})
