/*
 * Lets somebody pick the audience of a mail and passes the choice up as a change to the composed
 * mail. One string says who is meant: two fixed words, or a prefix with the id of a list or
 * segment. Lists and segments come from two separate sources and are merged into one select. Only
 * the choice of single people opens a dialog, whose result goes up as a second, independent
 * change.
 */
import { comma } from '~/packages/core/languages/comma'
import { useQuery } from '@tanstack/react-query'
import { UserPlus } from 'lucide-react'
import { useState } from 'react'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { backendClient } from '~/packages/db/backendClient'
import { backendQuery } from '~/packages/db/backendQuery'
import { Button } from '~/shared/ui/Button'
import { Select } from '~/shared/ui/Select'
import { useNumber } from '~/modules/marketing/services/useNumber'
import { ChoosePeople } from './ChoosePeople'
import type { Composed } from './composed'

/**
 * The newest segment comes first, and the select keeps that order. The workspace is part of the
 * key, so one workspace never shows the cached segments of another.
 */
const campaignSegmentsQuery = (workspaceId: string) =>
  backendQuery(['campaign-segments', workspaceId], () =>
    backendClient
      .from('hub_campaign_segments')
      .select('id, name')
      .eq('workspace_id', workspaceId)
      .order('created_at', { ascending: false }),
  )

type Props = {
  value: Pick<Composed, 'to' | 'people'>
  onChange: (changes: Partial<Composed>) => void
}

/** Who gets the mail: a list, everybody, or people who are chosen one by one. */
export function AudienceField({ value: { to, people }, onChange }: Props) {
  const { t } = useTranslation('marketing')
  const { number } = useNumber()
  const { segments: lists } = useContactSegments()
  // Empty until the answer is there, so the select works at once with the fixed choices and gains
  // the segments later.
  const { data: segments = [] } = useQuery(campaignSegmentsQuery(useWorkspaceId()))
  const [isChoosing, setChoosing] = useState(false)
  // The prefix keeps the two kinds apart: id 7 becomes list:7 or segment:7. Whoever reads the
  // value of to relies on these exact forms. A dynamic list shows no count beside its name.
  const options = [
    { value: 'people', label: t('audience.people', 'People you choose') },
    { value: 'everyone', label: t('audience.everyone', 'Everyone with an address') },
    ...lists.map(({ id, name, is_dynamic, contact_count }) => ({
      value: `list:${id}`,
      label: name,
      note: is_dynamic ? undefined : number(contact_count),
    })),
    ...segments.map(({ id, name }) => ({ value: `segment:${id}`, label: name })),
  ]
  // With five people chosen the line reads three names and 2 more; with up to three it lists them
  // all. With nobody chosen the joined names are empty, and the words for nobody take their place.
  const names = people.slice(0, 3).map(({ name }) => name)
  // A new audience changes only to and leaves people out of the change, so a trip to a list and
  // back need not cost the people already picked.
  return (
    <div className="grid grid-cols-1 gap-2">
      <Select label={t('to', 'To')} options={options} value={to} onChange={(next) => onChange({ to: next })} />
      {to === 'people' && (
        <div className="flex items-center gap-3">
          <Button size="sm" icon={UserPlus} onClick={() => setChoosing(true)}>
            {t('choosePeople', 'Choose people')}
          </Button>
          <p className="min-w-0 flex-1 truncate text-sm text-muted-foreground">
            {people.length > 3
              ? t('peopleAndMore', '{{names}} and {{count}} more', {
                  names: names.join(comma()),
                  count: people.length - 3,
                })
              : names.join(comma()) || t('nobodyYet', 'Nobody chosen yet')}
          </p>
        </div>
      )}
      {isChoosing && (
        <ChoosePeople
          chosen={people}
          onChoose={(next) => onChange({ people: next })}
          onClose={() => setChoosing(false)}
        />
      )}
    </div>
  )
}
