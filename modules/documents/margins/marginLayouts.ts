import type { MarginPlace } from '~/shared/writing/document/pageSettings'

/** What a header or footer can begin with: its start, middle and end. */
export const marginLayouts: Record<MarginPlace, string[][]> = {
  header: [
    ['', '', ''],
    ['{{title}}', '', ''],
    ['', '{{title}}', ''],
    ['{{title}}', '', '{{date}}'],
    ['', '', '{{page}}'],
    ['{{title}}', '', '{{page}}'],
  ],
  footer: [
    ['', '', ''],
    ['', '{{page}}', ''],
    ['', '', '{{page}}'],
    ['', '', '{{page}} / {{pages}}'],
    ['{{title}}', '', '{{page}}'],
    ['{{date}}', '{{title}}', '{{page}}'],
  ],
}
