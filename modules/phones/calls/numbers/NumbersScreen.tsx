/*
 * Puts the numbers, the ring groups and the business profile of a workspace under three tabs. What
 * is open lives in the search params of the address and not in component state, so a reload brings
 * back the same view. The list finds the open number and the one being set up by looking up those
 * ids among the loaded numbers, and its table works out who answers and which status to show from
 * the number together with groups, agents and places. Two of the queries are started early through
 * readFirst.
 */
import { PhoneOff, Plus } from 'lucide-react'
import { useSearchParams } from 'react-router'
import { RingGroupTable } from '~/modules/phones/calls/ringGroups/RingGroupTable'
import { useVoiceAgents } from '~/modules/phones/calls/agents/voiceAgentsData'
import { ringGroupsQuery, useRingGroups } from '~/modules/phones/calls/ringGroups/ringGroupsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { formatPhoneForDisplay } from '~/packages/core/phones/formatPhone'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import type { Screen } from '~/shared/nav/feature'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { DataTable } from '~/shared/ui/DataTable'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { RowButton } from '~/shared/ui/RowButton'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { Tabs } from '~/shared/ui/Tabs'
import { type ManagedNumber, managedNumbersQuery, useManagedNumbers, usePlacesOfNumbers } from './numbersData'
import { NumberSheet } from './NumberSheet'
import { PlatformNumbers } from './PlatformNumbers'

/**
 * The dynamic imports of these three parts let the bundler keep them apart from the screen. Each
 * picks its named export out of the loaded module.
 */
const BusinessProfileTab = nextPart(() =>
  import('~/modules/phones/calls/profile/BusinessProfileTab').then((file) => file.BusinessProfileTab),
)
const PhoneSetupWizard = nextPart(() => import('./PhoneSetupWizard').then((file) => file.PhoneSetupWizard))
const NumberPurchaseWizard = nextPart(() => import('./NumberPurchaseWizard').then((file) => file.NumberPurchaseWizard))

/** The numbers of the workspace and the groups they ring with, for those who decide who answers. */
export function NumbersScreen() {
  const { t } = useTranslation('calls')
  const [params, setParams] = useSearchParams()
  // A missing or unknown tab falls back to the numbers: `?tab=groups` gives 'groups', `?tab=other`
  // gives 'numbers'.
  const tab = (['groups', 'profile'] as const).find((one) => one === params.get('tab')) ?? 'numbers'
  // Sets the params as a whole and merges nothing. From `?number=a`, show('setup', 'a') leaves
  // just `?setup=a`, so the sheet closes as the wizard opens; show() clears everything and lands
  // on the numbers tab. Replacing the history entry means that the browser's Back leaves the
  // screen instead of stepping through panels.
  const show = (name?: string, value = '') => setParams(name ? { [name]: value } : {}, { replace: true })
  // A group needs two params, which `show` cannot set. The tab has to be given again, or the
  // screen would fall back to the numbers. Without a group the key is left out, which closes it;
  // the New button passes 'new' in place of an id.
  const showGroup = (group?: string) => setParams({ tab: 'groups', ...(group && { group }) }, { replace: true })
  // The purchase wizard depends on the presence of `search`, whatever its value. Its callbacks go
  // through `show`, which drops that param, so taking or bringing a number closes it and opens the
  // setup or the sheet of that number.
  return (
    <Page
      title={t('numbers.title', 'Numbers')}
      ground="sheet"
      scrolls={false}
      actions={
        tab === 'groups' ? (
          <Button icon={Plus} onClick={() => showGroup('new')}>
            {t('comms:ringGroup.new', 'New Ring Group')}
          </Button>
        ) : (
          tab === 'numbers' && (
            <Button icon={Plus} onClick={() => show('search', '1')}>
              {t('numbers.add', 'Add number')}
            </Button>
          )
        )
      }
      path={<BackToList href="/customers/calls" label={t('numbers.toCalls', 'Go to the calls')} />}
    >
      <Tabs
        isPageWide
        label={t('numbers.title', 'Numbers')}
        tabs={[
          { value: 'numbers', label: t('numbers.title', 'Numbers') },
          { value: 'groups', label: t('comms:ringGroup.title', 'Ring groups') },
          { value: 'profile', label: t('phone:kycDialog.title', 'Business profile') },
        ]}
        value={tab}
        onChange={(next) => (next === 'numbers' ? show() : show('tab', next))}
      />
      {tab === 'groups' && <RingGroupTable openId={params.get('group')} onOpen={showGroup} />}
      {tab === 'profile' && <BusinessProfileTab />}
      {tab === 'numbers' && (
        <NumberList
          openId={params.get('number')}
          onOpen={(id) => show(id && 'number', id)}
          setupId={params.get('setup')}
          onSetUp={(id) => show('setup', id)}
        />
      )}
      {params.has('search') && (
        <NumberPurchaseWizard
          onClose={() => show()}
          onTaken={(id) => show('setup', id)}
          onBrought={(id) => show('number', id)}
        />
      )}
    </Page>
  )
}

/**
 * Both ids come straight from the address, so they may be null or match no number. Calling onOpen
 * without an id closes the sheet.
 */
type ListProps = {
  openId: string | null
  onOpen: (id?: string) => void
  setupId: string | null
  onSetUp: (id: string) => void
}

function NumberList({ openId, onOpen, setupId, onSetUp }: ListProps) {
  const { t } = useTranslation('calls')
  const query = useManagedNumbers()
  // Undefined until the numbers are loaded, and also for an id that is not among them; sheet and
  // wizard then simply stay closed.
  const open = query.data?.find(({ id }) => id === openId)
  const begun = query.data?.find(({ id }) => id === setupId)
  // The keys make sheet and wizard mount anew for another number, so no draft or step carries
  // over. Closing the wizard opens the sheet of the same number, which also takes `setup` out of
  // the address.
  return (
    <>
      <QueryView
        query={query}
        errorTitle={t('settings.notLoaded', 'The numbers could not be loaded')}
        empty={
          <>
            <EmptyState
              icon={PhoneOff}
              title={t('settings.none', 'No phone numbers yet')}
              text={t('numbers.noneText', 'Once your workspace has numbers, you give them to people here')}
            />
            <PlatformNumbers />
          </>
        }
      >
        {(numbers) => <NumberTable numbers={numbers} openId={open?.id} onOpen={onOpen} />}
      </QueryView>
      {open && <NumberSheet key={open.id} number={open} onSetUp={() => onSetUp(open.id)} onClose={() => onOpen()} />}
      {begun && <PhoneSetupWizard key={begun.id} number={begun} onClose={() => onOpen(begun.id)} />}
    </>
  )
}

type TableProps = { numbers: ManagedNumber[]; openId?: string; onOpen: (id: string) => void }

function NumberTable({ numbers, openId, onOpen }: TableProps) {
  const { t } = useTranslation('calls')
  const nobody = t('settings.nobody', 'Nobody’s yet')
  // Groups and agents start as empty lists, so the table can be drawn before they arrive. Names
  // then give way to the general labels for a while.
  const { data: groups = [] } = useRingGroups(useWorkspaceId())
  const { data: agents = [] } = useVoiceAgents()
  const places = usePlacesOfNumbers()
  // Serves as both cell and sort value, so rows are ordered by the words people see. An 'ai'
  // number whose agent is not in the list reads 'A voice agent', and 'user' and 'profile' read the
  // same.
  const answers = ({ owner_user_id, route_kind, route_ring_group_id, voice_agent_id }: ManagedNumber) => {
    if (route_kind === 'ai')
      return agents.find(({ id }) => id === voice_agent_id)?.name ?? t('numbers.aiAnswers', 'A voice agent')
    if (route_kind === 'user' || route_kind === 'profile') return t('numbers.colleagueAnswers', 'A colleague')
    if (route_kind === 'forward') return t('numbers.otherAnswers', 'Another number')
    // Reached by ring group numbers and by those without a route_kind. If no group is found, the
    // answer is the owner, or nobody when there is none.
    const group = groups.find(({ id }) => id === route_ring_group_id)
    return (
      group?.name ?? (owner_user_id ? t('numbers.ownerAnswers', 'The owner') : t('numbers.nobodyAnswers', 'Nobody'))
    )
  }
  // The first match wins, so the order matters. An external number that is both unverified and
  // switched off reads 'Not confirmed yet', not 'Off'.
  const state = ({ id, is_active, owner_user_id, route_kind, provider, verification_status }: ManagedNumber) => {
    if (provider === 'external' && verification_status !== 'verified')
      return <StatusBadge status="pending" label={t('numbers.unproven', 'Not confirmed yet')} />
    // Compared with false on purpose: a null is_active does not count as off.
    if (is_active === false) return <StatusBadge status="inactive" label={t('numbers.off', 'Off')} />
    // Free takes all three: no owner, no route and no place that uses the number. An entry in
    // `places` alone is enough to make it 'In use'.
    if (!owner_user_id && !route_kind && !places.has(id))
      return <StatusBadge status="pending" label={t('numbers.free', 'Not in use')} />
    return <StatusBadge status="active" label={t('numbers.inUse', 'In use')} />
  }
  return (
    <DataTable
      label={t('numbers.title', 'Numbers')}
      rows={numbers}
      openId={openId}
      after={<PlatformNumbers />}
      nameOf={({ phone_number }) => formatPhoneForDisplay(phone_number)}
      columns={[
        {
          id: 'number',
          label: t('sheet.number', 'Number'),
          width: 180,
          // Sorts by the stored number, not by the formatted text in the cell.
          sortBy: ({ phone_number }) => phone_number,
          cell: ({ id, phone_number }) => (
            <RowButton onClick={() => onOpen(id)}>
              <bdi className="tnum">{formatPhoneForDisplay(phone_number)}</bdi>
            </RowButton>
          ),
        },
        {
          id: 'name',
          label: t('column.name', 'Name'),
          width: 180,
          grow: 2,
          sortBy: ({ friendly_name }) => friendly_name,
          cell: ({ friendly_name }) => friendly_name,
        },
        {
          id: 'owner',
          label: t('numbers.owner', 'Owner'),
          width: 180,
          // An owner goes before a place. `||` lets a place with an empty name fall through to the
          // muted text as well.
          cell: ({ id, owner_user_id }) =>
            owner_user_id ? (
              <Person id={owner_user_id} />
            ) : (
              places.get(id) || <span className="text-muted-foreground">{nobody}</span>
            ),
        },
        { id: 'answers', label: t('numbers.answers', 'Who answers'), width: 150, sortBy: answers, cell: answers },
        { id: 'state', label: t('common:column.status', 'Status'), width: 130, stays: true, cell: state },
      ]}
      listRow={(number) => ({
        onOpen: () => onOpen(number.id),
        title: formatPhoneForDisplay(number.phone_number),
        detail: number.friendly_name,
        badge: state(number),
      })}
    />
  )
}

// Neither promise is awaited, so nothing is held up by them. prefetchQuery does not reject, and a
// failed load surfaces where the query is used.
NumbersScreen.readFirst = ((queryClient, workspaceId) => {
  void queryClient.prefetchQuery(managedNumbersQuery(workspaceId))
  void queryClient.prefetchQuery(ringGroupsQuery(workspaceId))
}) satisfies Screen['readFirst']
