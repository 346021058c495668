import { CircleCheck, Gavel, type LucideIcon, Plus, Redo2, Sparkles, X } from 'lucide-react'
import { useState } from 'react'
import { useCall } from '~/modules/meetings/services/call/callState'
import { noteActions, useMeetingNotes } from '~/modules/meetings/services/words/meetingNotes'
import { canListen } from '~/modules/meetings/services/words/speechFeed'
import type { LiveActionItem } from '~/packages/core/meetings/actionItem'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { Day } from '~/shared/ui/Day'
import { isDay } from '~/shared/ui/days'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { RoomPanel } from './RoomPanel'

type Filter = 'all' | 'actions' | 'decisions'

const icons: Record<LiveActionItem['type'], LucideIcon> = { task: CircleCheck, 'follow-up': Redo2, decision: Gavel }

/** What people promise, ask and decide, gathered while they talk. */
export function AiSmartPanel({ isOpen, onClose }: { isOpen: boolean; onClose: () => void }) {
  const { t } = useTranslation('meeting')
  const { items, isReading } = useMeetingNotes()
  const hasSpeech = useCall((call) => call.hasSpeech) && canListen()
  const [filter, setFilter] = useState<Filter>('all')
  const shown = items.filter(({ type }) => filter === 'all' || (type === 'decision') === (filter === 'decisions'))
  return (
    <RoomPanel title={t('meetingAI.title', 'AI Smart')} {...{ isOpen, onClose }}>
      <div className="px-4 pb-3">
        <AiFilterTabs value={filter} onChange={setFilter} />
      </div>
      <div className="min-h-0 flex-1 overflow-y-auto px-2 pb-3">
        {shown.length === 0 ? (
          <EmptyState
            size="panel"
            icon={Sparkles}
            title={t('meetingAI.none', 'Nothing noted yet')}
            text={
              hasSpeech
                ? t('meetingAI.use', 'What people promise, ask and decide appears here while they speak')
                : t('meetingAI.noSpeech', 'Nobody writes down what is said here. Add what you agree on yourself')
            }
          />
        ) : (
          <ul>
            {shown.map((item) => (
              <Item key={item.id} item={item} />
            ))}
          </ul>
        )}
        <output className="block px-2 text-xs text-muted-foreground">
          {isReading && t('meetingAI.reading', 'Reading what was said…')}
        </output>
      </div>
      <ActionItemInput onAddItem={noteActions.add} />
    </RoomPanel>
  )
}

function Item({ item: { id, text, assignee, dueDate, type, priority } }: { item: LiveActionItem }) {
  const { t } = useTranslation('meeting')
  const Icon = icons[type]
  const words = {
    task: t('meetingAI.task', 'Task'),
    'follow-up': t('meetingAI.followUp', 'Follow-up'),
    decision: t('meetingAI.decision', 'Decision'),
  }
  return (
    <li className="group/item flex gap-2.5 rounded-md px-2 py-2 hover:bg-hover">
      <Icon size={16} className="mt-0.5 shrink-0 text-purple-text" aria-label={words[type]} />
      <span className="min-w-0 flex-1">
        <span className="block text-sm wrap-anywhere">{text}</span>
        <span className="flex flex-wrap gap-x-2 text-xs text-muted-foreground">
          {assignee && <span>{assignee}</span>}
          {dueDate && (isDay(dueDate) ? <Day value={dueDate} /> : <span>{dueDate}</span>)}
          {priority === 'high' && <span className="text-orange-text">{t('meetingAI.urgent', 'Urgent')}</span>}
        </span>
      </span>
      <span className="opacity-0 group-focus-within/item:opacity-100 group-hover/item:opacity-100 pointer-coarse:opacity-100">
        <IconButton
          icon={X}
          size="xs"
          label={t('meetingAI.remove', 'Remove {{text}}', { text })}
          onClick={() => noteActions.remove(id)}
        />
      </span>
    </li>
  )
}

export function AiFilterTabs({ value, onChange }: { value: Filter; onChange: (value: Filter) => void }) {
  const { t } = useTranslation('meeting')
  return (
    <Tabs
      variant="segmented"
      label={t('meetingAI.show', 'What to show')}
      value={value}
      onChange={onChange}
      tabs={[
        { value: 'all', label: t('meetingAI.filterAll', 'All') },
        { value: 'actions', label: t('meetingAI.actionItems', 'Action items') },
        { value: 'decisions', label: t('meetingAI.decisions', 'Decisions') },
      ]}
    />
  )
}

export function ActionItemInput({ onAddItem }: { onAddItem: (text: string) => void }) {
  const { t } = useTranslation('meeting')
  const [text, setText] = useState('')
  const add = () => {
    if (!text.trim()) return
    onAddItem(text.trim())
    setText('')
  }
  return (
    <div className="flex shrink-0 items-end gap-2 border-t p-3">
      <span className="min-w-0 flex-1">
        <TextField
          label={t('meetingAI.addPlaceholder', 'Add an action item…')}
          hideLabel
          placeholder={t('meetingAI.addPlaceholder', 'Add an action item…')}
          autoComplete="off"
          maxLength={400}
          value={text}
          onChange={setText}
          onKeyDown={(event) => {
            if (event.key !== 'Enter') return
            event.preventDefault()
            add()
          }}
        />
      </span>
      <Button icon={Plus} disabled={!text.trim()} onClick={add}>
        {t('meetingAI.add', 'Add')}
      </Button>
    </div>
  )
}
