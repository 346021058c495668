import { text } from '~/packages/core/text'
import type { RecordList } from '~/shared/records/recordList'
import type { Tone } from '~/shared/ui/tones'

export const journalList: RecordList = {
  id: 'journal',
  name: text('nav:ledger', 'Ledger'),
  href: '/finance/ledger',
  sort: '-entry_date',
  filters: [
    { id: 'entry_date', kind: 'days', label: text('finance:date', 'Date') },
    { id: 'created_by', kind: 'person', label: text('finance:postedBy', 'Posted by') },
  ],
}

const states = {
  posted: { label: text('finance:state.posted', 'Posted'), tone: 'green' },
  reversed: { label: text('finance:state.reversed', 'Reversed'), tone: 'neutral' },
  reversal: { label: text('finance:state.reversal', 'Reversal'), tone: 'neutral' },
} satisfies Record<string, { label: { key: string; english: string }; tone: Tone }>

export const entryState = ({ is_reversed, entry_type }: { is_reversed: boolean; entry_type: string }) =>
  states[is_reversed ? 'reversed' : entry_type === 'reversal' ? 'reversal' : 'posted']
