/*
 * Puts together the start page of the customer area: a greeting, up to four figures, a checklist
 * and the person's own cards. `useWidgets` holds the cards and `arrange` changes them; this screen
 * decides which state to draw and hands the rest to `WidgetGrid`. The figures are filtered by what
 * the navigation shows the person. Somebody who is due a welcome is sent there before any of this
 * is mounted.
 */
import { Building2, CalendarDays, LayoutGrid, ListTodo, Plus, Users } from 'lucide-react'
import { Navigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFirstWelcome } from '~/modules/growth/services/useFirstWelcome'
import { useCrmCounts } from '~/modules/growth/services/useCrmCounts'
import { useAuthUser } from '~/packages/core/identity/useAuthUser'
import { useOmnarSession } from '~/packages/core/identity/useOmnarSession'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { useFeatures } from '~/shared/nav/featureContext'
import { currentNavItem, isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import { resolveFirstName } from '~/shared/people/firstName'
import { greeting } from '~/shared/people/greeting'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { EmptyState } from '~/shared/ui/EmptyState'
import { ErrorState } from '~/shared/ui/ErrorState'
import { Page } from '~/shared/ui/Page'
import type { Tone } from '~/shared/ui/tones'
import { useNow } from '~/shared/ui/useNow'
import { HubStatTile } from './HubStatTile'
import { useWidgets } from './useWidgets'
import { WidgetGrid } from './WidgetGrid'

/** The customer side at a glance: how much there is, the first steps, and the cards that the person has chosen. */
export function OverviewScreen() {
  // `replace` keeps this address out of the history, so going back from the welcome does not
  // bounce forward again. `Overview` is a component of its own so that its hooks do not run during
  // the redirect.
  return useFirstWelcome() ? <Navigate to="/customers/welcome" replace /> : <Overview />
}

/**
 * `isReady` is tested first, so a paused or failed query does not take ready cards away. A paused
 * query comes next, since it waits for the network and a retry would not help; then errors, then
 * the waiting cards.
 */
function Overview() {
  const { t } = useTranslation('crm')
  const workspaceId = useWorkspaceId()
  const { session } = useOmnarSession()
  const { user } = useAuthUser()
  const hour = useNow().getHours()
  const widgets = useWidgets()
  const { query, isReady, shown, others, arrange } = widgets

  // Used twice, in the page header and in the empty state, each time if there are cards left to
  // add.
  const add = (
    <DropdownMenu
      align="end"
      trigger={<Button icon={Plus}>{t('widgets.add', 'Add card')}</Button>}
      entries={others.map(({ card: { kind, title, sizes } }) => ({
        label: t(title.key, title.english),
        // The new card goes to the end in the first size it offers, or small if it names none.
        // Passing a function lets `arrange` apply the change to the list it holds.
        onSelect: () => arrange((all) => [...all, { kind, size: sizes[0] ?? 'small' }]),
      }))}
    />
  )
  return (
    <Page title={t('overview.title', 'Overview')} width="page" actions={isReady && others.length > 0 && add}>
      <p className="-mt-2 mb-4 text-base text-muted-foreground">{greeting(t, hour, resolveFirstName(session, user))}</p>
      <Figures />
      <div className="mt-4 empty:hidden">
        <FeatureParts place="customers checklist" recordId={workspaceId} />
      </div>
      <div className="mt-4">
        {isReady ? (
          <WidgetGrid widgets={widgets} />
        ) : query.isPaused ? (
          <p className="text-sm text-muted-foreground">
            {t('overview.needsConnection', 'Your cards need a connection')}
          </p>
        ) : query.isError ? (
          <ErrorState
            size="panel"
            title={t('overview.failed', 'Your cards could not be loaded')}
            onRetry={() => void query.refetch()}
          />
        ) : (
          <WaitingCards />
        )}
        {isReady && shown.length === 0 && (
          <EmptyState
            icon={LayoutGrid}
            size="panel"
            title={t('overview.empty', 'No cards yet')}
            text={t('overview.emptyText', 'Choose what you want to see here first thing.')}
            actions={others.length > 0 && add}
          />
        )}
      </div>
    </Page>
  )
}

/**
 * In three columns the widths 2, 1, 1, 2 fill two whole rows, and in two columns three rows, so no
 * gap shows while waiting. Screen readers skip it.
 */
function WaitingCards() {
  return (
    <div aria-hidden className="grid animate-skeleton gap-4 sm:grid-cols-2 lg:grid-cols-3">
      {['sm:col-span-2', '', '', 'sm:col-span-2'].map((look, index) => (
        <div key={index} className={`h-48 rounded-lg border bg-card ${look}`} />
      ))}
    </div>
  )
}

/** Each figure stands there for whoever may open what it counts. */
function Figures() {
  const { t, i18n } = useTranslation('crm')
  // Undefined counts pass through as undefined, and the tiles then show their placeholder.
  const counts = useCrmCounts()
  const { navigation } = useFeatures()
  const visibility = useNavVisibility()
  const figures = [
    {
      icon: Users,
      label: t('contacts.title', 'Contacts'),
      count: counts?.contacts,
      href: '/customers/contacts',
      color: 'blue',
    },
    {
      icon: Building2,
      label: t('companies.title', 'Companies'),
      count: counts?.companies,
      href: '/customers/companies',
      color: 'teal',
    },
    {
      icon: ListTodo,
      label: t('overview.tasks', 'Open tasks'),
      count: counts?.tasks,
      href: '/essentials/flow/projects/all',
      color: 'amber',
    },
    {
      icon: CalendarDays,
      label: t('overview.meetings', 'Upcoming meetings'),
      count: counts?.meetings,
      href: '/intelligence/calendar',
      color: 'purple',
    },
  ] satisfies { color: Tone; [field: string]: unknown }[]
  // A tile whose address has no navigation entry, or one hidden from this person, is dropped, so
  // nobody is led to a page missing from their menu.
  const open = figures.filter(({ href }) => {
    const entry = currentNavItem(navigation, href)
    return entry && isNavItemVisible(entry, visibility)
  })
  // `count` is taken out because the tile expects a formatted `value`: 1234 becomes "1,234" in
  // English, and 0 becomes "0".
  return (
    <div className="grid grid-cols-2 gap-3 md:gap-4 lg:grid-cols-4">
      {open.map(({ count, ...tile }) => (
        <HubStatTile key={tile.href} {...tile} value={count?.toLocaleString(i18n.language)} />
      ))}
    </div>
  )
}
