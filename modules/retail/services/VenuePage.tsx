import { Store } from 'lucide-react'
import { useState, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { DropdownSelect } from '~/shared/ui/DropdownSelect'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import { BeginVenue, VenueDialog } from './BeginVenue'
import { useCurrentVenue } from './useCurrentVenue'
import { backOfficeTitle, type Venue } from './venue'

type Props = {
  title: string
  ground?: 'paper' | 'sheet'
  scrolls?: boolean
  actions?: (venue: Venue) => ReactNode
  children: (venue: Venue) => ReactNode
}

const another = 'another'

/** A page of the shop, with the venue that it is about beside its title. */
export function VenuePage({ title, ground, scrolls, actions, children }: Props) {
  const { t } = useTranslation('retail')
  const tab = backOfficeTitle(useLocation().pathname)
  usePageTitle(t(tab.key, tab.english))
  const { canAccess } = useModuleAccess()
  const { currentVenue, venues, query, choose } = useCurrentVenue()
  const [isBeginning, setBeginning] = useState(false)
  const options = venues.map(({ id, name }) => ({ value: id, label: name }))
  return (
    <Page
      title={title}
      ground={ground}
      scrolls={scrolls}
      beside={
        currentVenue && (
          <DropdownSelect
            label={t('venue', 'Venue')}
            icon={Store}
            isObvious={venues.length < 2}
            align="start"
            options={[
              ...options,
              ...(canAccess('retail', 'contribute')
                ? [{ value: another, label: t('begin.another', 'New venue…') }]
                : []),
            ]}
            value={currentVenue.id}
            onChange={(id) => (id === another ? setBeginning(true) : choose(id))}
          />
        )
      }
      actions={currentVenue && actions?.(currentVenue)}
    >
      {currentVenue ? children(currentVenue) : <QueryView query={query}>{() => <BeginVenue />}</QueryView>}
      {isBeginning && <VenueDialog onClose={() => setBeginning(false)} onBegun={choose} />}
    </Page>
  )
}
