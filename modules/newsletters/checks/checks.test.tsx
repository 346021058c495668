/*
 * Tests the checks and the rewriting of capitals on small mails parsed by DOMParser. Most cases
 * compare only the names of the rules found, in the order in which the checks report them.
 */
import { expect, it } from 'vitest'
import { checkAccessibility } from './checkAccessibility'
import { checkDeliverability, ratingOf } from './checks'
import { quietly } from './mend'

/**
 * Two of its 45 letters are capitals. Repeated eight times, it keeps the share of capitals low
 * whatever a case adds.
 */
const body = 'We open the kiln again in June and you can come and watch. '.repeat(8)
/**
 * The word "Leave" is not enough by itself; the address with "unsubscribe" in it satisfies the
 * check.
 */
const leave = '<a href="https://a.example/unsubscribe">Leave</a>'
/**
 * Language and title are filled in, so those two accessibility rules stay quiet in the cases
 * below.
 */
const mailOf = (content: string, head = '<title>News</title>') =>
  new DOMParser().parseFromString(`<html lang="en"><head>${head}</head><body>${content}</body></html>`, 'text/html')
const found = (content: string, subject = '') => {
  const page = mailOf(content)
  return checkDeliverability({ html: content, page, subject }).map(({ rule }) => rule)
}

// With numbers only, the share of capitals is 0 / 0, which must not count as loud. The 15 and 16
// links stand on either side of the limit.
it.each([
  ['a good mail', `<p>${body}</p>${leave}`, []],
  ['a style that only speaks of a link', `<style>.unsubscribe{}</style><p>${body}</p>`, ['unsubscribe']],
  ['words that say how to leave', `<p>${body} Opt out any time.</p>`, []],
  ['capitals', `<p>COME AND SEE US</p>${leave}`, ['uppercase']],
  ['numbers only', `<p>2026, 14</p>${leave.replace('Leave', '1')}`, []],
  ['signs', `<p>${body}!!! ??</p>${leave}`, ['punctuation']],
  ['15 links', `<p>${body}</p>${leave.repeat(15)}`, []],
  ['16 links', `<p>${body}</p>${leave.repeat(16)}`, ['links']],
  ['a phrase, but not a part of a word', `<p>${body} urgently, act now</p>${leave}`, ['trigger act now']],
])('finds what keeps a mail from arriving: %s', (_, content, rules) => expect(found(content)).toEqual(rules))

// 12px is the smallest size allowed. The links have no ids, so their finding names no parts.
it('finds what keeps a mail from being read', () => {
  const rules = (content: string) => checkAccessibility({ page: mailOf(content) }).map(({ rule }) => rule)
  expect(rules('<p style="font-size:12px">A</p><table role="presentation"></table>')).toEqual([])
  expect(rules('<p style="color:red;font-size: 11.5px">A</p><table></table>')).toEqual(['table role', 'small text'])
  const links = checkAccessibility({ page: mailOf('<a href="#">Click here</a><a href="#">click here</a>') })
  expect(links.map(({ parts, rule }) => [rule, parts])).toEqual([['generic links', []]])
  expect(ratingOf(links)).toBe('needs-improvement')
})

// The first text is mostly capitals and is rewritten whole. In the second only HUGE changes, since
// USA has three letters.
it('writes loud words quietly', () => {
  expect(quietly('COME AND SEE US. BRING A FRIEND!')).toBe('Come and see us. Bring a friend!')
  expect(quietly('Bring Anna to our HUGE sale in the USA')).toBe('Bring Anna to our huge sale in the USA')
})
