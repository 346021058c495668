import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Button } from '~/shared/ui/Button'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import type { ChatChannel } from './channel'
import { useChannelActions } from './useChannelActions'

type Props = { channel: ChatChannel; memberIds?: string[]; onClose: () => void }

/** Takes colleagues into a channel. A conversation keeps its people, as others would read what was said: with more, a new one begins. */
export function AddPeople({ channel, memberIds, onClose }: Props) {
  const { t } = useTranslation('chat')
  const { add, writeTo } = useChannelActions()
  const colleagues = useWorkspacePeople()
  const [added, setAdded] = useState<string[]>([])
  const isDirect = channel.type === 'direct'
  const isIn = (id: string) => memberIds?.includes(id) === true
  const begin = async () => {
    // Nobody can write to those who have left the company.
    const present = colleagues.flatMap(({ id }) => (isIn(id) ? id : []))
    if (await writeTo([...present, ...added])) onClose()
  }
  const take = async () => {
    if (await add(channel, added)) setAdded([])
  }
  return (
    <div>
      <div className="flex items-end gap-2">
        <span className="min-w-0 flex-1">
          <PersonPicker
            label={t('addPeople', 'Add people')}
            multiple
            people={colleagues.filter(({ id }) => !isIn(id))}
            value={added}
            onChange={setAdded}
          />
        </span>
        <Button loading={false} disabled={!memberIds || added.length === 0} onClick={isDirect ? begin : take}>
          {isDirect ? t('write', 'Write') : t('add', 'Add')}
        </Button>
      </div>
      {isDirect && (
        <p className="mt-1.5 text-xs text-muted-foreground">
          {t('addBeginsAnew', 'This begins a new conversation with all of you. What was said here stays here.')}
        </p>
      )}
    </div>
  )
}
