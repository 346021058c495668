import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { FeaturePart } from '~/shared/nav/feature'
import { useAllFeatures, type OfferedPart } from '~/shared/nav/featureContext'
import { isNavItemVisible } from '~/shared/nav/navItems'
import { useNavVisibility } from '~/shared/nav/useNavVisibility'
import type { DashboardWidget } from './widgets'
import { storeWidgets, widgetsQuery } from './widgetsData'

export type CardOffer = OfferedPart & { card: NonNullable<FeaturePart['card']> }

/** The cards of the overview: what the modules offer, and how the person has placed them. */
export function useWidgets() {
  const { t } = useTranslation('crm')
  const { parts, complete } = useAllFeatures()
  const visibility = useNavVisibility()
  const queryClient = useQueryClient()
  const workspaceId = useWorkspaceId()
  const options = widgetsQuery(workspaceId, useUserId())
  const query = useQuery(options)

  const offers = parts.filter((part): part is CardOffer => part.place === 'customers overview' && Boolean(part.card))
  const usual = offers.flatMap(({ card: { kind, sizes, fromStart } }) =>
    fromStart && sizes[0] ? { kind, size: sizes[0] } : [],
  )
  const all = query.data ?? usual

  const arrange = useMutation({
    mutationFn: (widgets: DashboardWidget[]) => storeWidgets(workspaceId, widgets),
    // One after the other, so that the last arrangement is the one that stays.
    scope: { id: 'dashboard-widgets' },
    onMutate: async (widgets) => {
      await queryClient.cancelQueries(options)
      const before = queryClient.getQueryData(options.queryKey)
      queryClient.setQueryData(options.queryKey, widgets)
      return { before }
    },
    onError: (_error, _widgets, kept) => queryClient.setQueryData(options.queryKey, kept?.before),
    meta: { failureTitle: t('overview.notArranged', 'The cards could not be arranged') },
  })

  const offerOf = ({ kind }: DashboardWidget) => offers.find(({ card }) => card.kind === kind)
  const isAllowed = (widget: DashboardWidget) => {
    const offer = offerOf(widget)
    return !offer || isNavItemVisible(offer, visibility)
  }
  return {
    query,
    isReady: !complete && query.data !== undefined,
    shown: all.filter(isAllowed),
    offerOf,
    /** What can be added. */
    others: offers.filter(
      (offer) => !all.some(({ kind }) => kind === offer.card.kind) && isNavItemVisible(offer, visibility),
    ),
    /** Gets what to make of the cards as they are by then. */
    arrange: (change: (widgets: DashboardWidget[]) => DashboardWidget[]) =>
      arrange.mutate(change(queryClient.getQueryData(options.queryKey) ?? usual)),
  }
}
