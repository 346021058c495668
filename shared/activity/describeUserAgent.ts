import { text, type Text } from '~/packages/core/text'
import type { Translate } from '~/packages/core/translations'

type Rule = [is: (agent: string) => boolean, label: string]
const has =
  (...marks: string[]) =>
  (agent: string) =>
    marks.some((mark) => agent.includes(mark))

/** Browsers also name those that they are like, so the first rule that fits holds. */
const browsers: Rule[] = [
  [has('edg/'), 'Edge'],
  [(agent) => agent.includes('chrome') && !agent.includes('chromium'), 'Chrome'],
  [has('firefox'), 'Firefox'],
  [(agent) => agent.includes('safari') && !agent.includes('chrome'), 'Safari'],
  [has('opera', 'opr/'), 'Opera'],
]
const systems: Rule[] = [
  // They say that they are "like Mac OS X".
  [has('iphone', 'ipad'), 'iOS'],
  [has('windows nt 10'), 'Windows 10/11'],
  [has('windows'), 'Windows'],
  [has('mac os x'), 'macOS'],
  [has('android'), 'Android'],
  [has('linux'), 'Linux'],
]
const devices: Rule[] = [
  // Tablets call themselves mobile, too.
  [has('ipad', 'tablet'), 'Tablet'],
  [has('mobile', 'iphone'), 'Mobile'],
  [has('bot', 'crawler'), 'Bot'],
]

export type UserAgentLabels = { browser: string; os: string; device: string }

/** What somebody worked with, as far as their browser says it. */
export function describeUserAgent(sent: string | null | undefined): UserAgentLabels {
  if (!sent) return { browser: 'Unknown', os: 'Unknown', device: 'Unknown' }
  const agent = sent.toLowerCase()
  const first = (rules: Rule[], otherwise: string) => rules.find(([is]) => is(agent))?.[1] ?? otherwise
  return { browser: first(browsers, 'Unknown'), os: first(systems, 'Unknown'), device: first(devices, 'Desktop') }
}

/** Labels that are no names. */
const words: Record<string, Text> = {
  Unknown: text('audit:deviceKind.unknown', 'Unknown'),
  Desktop: text('audit:deviceKind.desktop', 'Desktop'),
  Mobile: text('audit:deviceKind.mobile', 'Mobile'),
  Tablet: text('audit:deviceKind.tablet', 'Tablet'),
}

/** "Chrome on macOS (Desktop)". */
export function userAgentWords(agent: string, t: Translate): string {
  const { browser, os, device } = describeUserAgent(agent)
  const said = (label: string) => {
    const word = words[label]
    return word ? t(word.key, word.english) : label
  }
  return t('audit:deviceWords', '{{browser}} on {{os}} ({{device}})', {
    browser: said(browser),
    os: said(os),
    device: said(device),
  })
}
