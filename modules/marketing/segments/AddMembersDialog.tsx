import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { reasonOf } from '~/shared/notices/reasonOf'
import { contactName } from '~/shared/customers/contact'
import { PersonTick } from '~/modules/marketing/services/PersonTick'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSettledText } from '~/shared/records/useSettledText'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { showToast } from '~/shared/ui/showToast'
import { addMembers, newcomersQuery, segmentQueries, type Segment } from './segmentsData'

type Props = { segment: Segment; onClose: () => void }

/** Finds people who are not in a list yet. Those who are ticked stay so while the search goes on. */
export function AddMembersDialog({ segment, onClose }: Props) {
  const { t } = useTranslation('marketing')
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const { canSeeContacts } = useMarketingRights()
  const [search, setSearch] = useState('')
  const field = useSettledText(search, setSearch)
  const found = useQuery(newcomersQuery({ workspaceId, seesContacts: canSeeContacts }, segment.id, search.trim()))
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set())
  const [isAdding, setAdding] = useState(false)

  async function add() {
    setAdding(true)
    try {
      await addMembers(workspaceId, segment.id, [...chosen])
    } catch (error) {
      const text = reasonOf(error)
      return showToast({ kind: 'error', title: t('segments.notAdded', 'The people could not be added'), text })
    } finally {
      setAdding(false)
    }
    for (const name of segmentQueries) void queryClient.invalidateQueries({ queryKey: [name] })
    onClose()
  }
  const toggle = (id: string, isOn: boolean) => {
    const next = new Set(chosen)
    if (isOn) next.add(id)
    else next.delete(id)
    setChosen(next)
  }
  return (
    <Dialog
      title={t('segments.addTo', 'Add people to {{name}}', { name: segment.name })}
      onClose={onClose}
      action={{
        label: t('segments.addCount', {
          defaultValue_one: 'Add 1 person',
          defaultValue_other: 'Add {{count}} people',
          count: chosen.size,
        }),
        onClick: () => void add(),
        loading: isAdding,
        disabled: chosen.size === 0,
      }}
    >
      <SearchField {...field} label={t('searchPeople', 'Search by name or address')} />
      <div className="-mx-6 mt-2 h-80 overflow-y-auto">
        <QueryView
          query={found}
          size="panel"
          errorTitle={t('peopleFailed', 'The people could not be loaded')}
          empty={<EmptyState size="panel" title={t('segments.nobodyNew', 'Nobody found who isn’t in already')} />}
        >
          {(people) => (
            <ul>
              {people.map((person) => (
                <PersonTick
                  key={person.id}
                  name={contactName(person)}
                  email={person.email}
                  value={chosen.has(person.id)}
                  onChange={(isOn) => toggle(person.id, isOn)}
                />
              ))}
            </ul>
          )}
        </QueryView>
      </div>
    </Dialog>
  )
}
