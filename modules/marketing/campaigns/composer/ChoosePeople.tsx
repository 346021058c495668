/*
 * Shows a dialog in which people are searched, filtered by segment and ticked across several
 * pages. Search, segment and page together decide which people the query brings, while the ticks
 * live apart from them in a map by id. That is why a tick survives a new search or another page.
 * The caller's selection stays as it was until the main button hands over the whole map; closing
 * the dialog any other way drops the changes.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { PersonTick } from '~/modules/marketing/services/PersonTick'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useSettledText } from '~/shared/records/useSettledText'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Pagination } from '~/shared/ui/Pagination'
import { QueryView } from '~/shared/ui/QueryView'
import { SearchField } from '~/shared/ui/SearchField'
import { Select } from '~/shared/ui/Select'
import { leftOutWords } from '~/modules/marketing/campaigns/campaigns'
import type { Chosen } from './composed'
import { peopleOnPage, pickerQuery } from './peopleData'

/**
 * onChoose gets the complete new selection, not just what was added, so it replaces the old one.
 */
type Props = { chosen: Chosen[]; onChoose: (people: Chosen[]) => void; onClose: () => void }

/**
 * The literal types make each entry a valid key of leftOutWords, which is how the reason below
 * finds its words.
 */
const blocked = ['unsubscribed', 'bounced', 'complained', 'no_news'] as const
/**
 * Returns the entry of the list instead of the status itself, as that one has the narrow type. Any
 * other status gives undefined, and the row shows no reason.
 */
const reasonOf = ({ status }: Chosen) => blocked.find((reason) => reason === status)

/** Everybody with an address, to be ticked one by one or a page at a time. */
export function ChoosePeople({ chosen, onChoose, onClose }: Props) {
  const { t } = useTranslation('marketing')
  const workspaceId = useWorkspaceId()
  const [search, setSearch] = useState('')
  // Counted from 0: the first row of a page is page times peopleOnPage, and a further page exists
  // while (page + 1) times peopleOnPage is below the total.
  const [page, setPage] = useState(0)
  // Filled once, when the dialog mounts; a later change of chosen does not reach it. The map keeps
  // the order of ticking and holds nobody twice.
  const [people, setPeople] = useState(() => new Map(chosen.map((one) => [one.id, one])))
  const field = useSettledText(search, (text) => {
    setSearch(text.trim())
    // A narrower search may have fewer pages than the one now open, so it starts again at the
    // first.
    setPage(0)
  })
  const { segments } = useContactSegments()
  const [segment, setSegment] = useState('')
  const found = useQuery(pickerQuery(workspaceId, search, page, segment))
  // Serves a single row and a whole page alike. People who are not in some keep their ticks.
  const toggle = (some: Chosen[], isOn: boolean) =>
    setPeople((before) => {
      // A copy, because React skips the update if it gets the same map back.
      const next = new Map(before)
      for (const one of some)
        if (isOn) next.set(one.id, one)
        else next.delete(one.id)
      return next
    })
  return (
    <Dialog
      title={t('choosePeople', 'Choose people')}
      onClose={onClose}
      action={{
        label: t('takePeople', {
          defaultValue_one: 'Choose 1 person',
          defaultValue_other: 'Choose {{count}} people',
          count: people.size,
        }),
        onClick: () => {
          // Hand over first, then close. Ticked people who are on no visible page are included.
          onChoose([...people.values()])
          onClose()
        },
      }}
    >
      <div className="grid gap-2 sm:grid-cols-2">
        <SearchField {...field} label={t('searchPeople', 'Search by name or address')} />
        {segments.length > 0 && (
          <Select
            hideLabel
            label={t('crm:import.segment', 'Segment')}
            options={[
              { value: '', label: t('audience.everyone', 'Everyone with an address') },
              ...segments.map(({ id, name }) => ({ value: id, label: name })),
            ]}
            value={segment}
            onChange={(next) => {
              setSegment(next)
              // Same reason as with the search: the open page may not exist in this segment.
              setPage(0)
            }}
          />
        )}
      </div>
      <div className="-mx-6 mt-3 -mb-4">
        <QueryView query={found} size="panel" errorTitle={t('peopleFailed', 'The people could not be loaded')}>
          {({ people: shown, total }) => {
            // Has to come before the count: with no rows, 0 ticked of 0 would show the checkbox as
            // fully ticked.
            if (shown.length === 0) return <EmptyState size="panel" title={t('nobodyFound', 'Nobody found')} />
            // Counts the ticks on this page only. With 5 of 20 the box is mixed and a click ticks
            // all 20; with 20 of 20 a click takes them all away.
            const ticked = shown.filter(({ id }) => people.has(id)).length
            return (
              <>
                <div className="flex h-10 items-center border-b px-6">
                  <Checkbox
                    label={t('wholePage', 'Everybody on this page')}
                    value={ticked === shown.length || (ticked > 0 && 'mixed')}
                    onChange={() => toggle(shown, ticked < shown.length)}
                  />
                </div>
                <ul className="h-80 overflow-y-auto py-1">
                  {shown.map((one) => {
                    const reason = reasonOf(one)
                    return (
                      <PersonTick
                        key={one.id}
                        name={one.name}
                        email={one.email}
                        reason={reason && t(leftOutWords[reason].key, leftOutWords[reason].english)}
                        value={people.has(one.id)}
                        onChange={(isOn) => toggle([one], isOn)}
                      />
                    )
                  })}
                </ul>
                <Pagination
                  first={page * peopleOnPage}
                  count={shown.length}
                  total={total}
                  hasMore={(page + 1) * peopleOnPage < total}
                  onPage={(step) => setPage(page + step)}
                />
              </>
            )
          }}
        </QueryView>
      </div>
    </Dialog>
  )
}
