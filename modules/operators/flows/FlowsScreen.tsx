/*
 * Lists the flows in two groups, those made here and those that come with the platform, each with
 * the presets that use it. An address with an open parameter leads on to the editor of the flow
 * with that key, which is how a fresh duplicate gets opened. The flows come from one query, and
 * the list rows read the presets from a second one.
 */
import { useQuery } from '@tanstack/react-query'
import { Link, Navigate, useSearchParams } from 'react-router'
import { EditorListSection } from '~/modules/operators/services/beginnings/EditorListSection'
import {
  allPresetsQuery,
  flowName,
  flowsQuery,
  flowText,
  type OnboardingFlow,
} from '~/modules/operators/services/beginnings/presetsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Tag } from '~/shared/ui/Tag'

/** How the way in speaks to the people of a brand. */
export function FlowsScreen() {
  const { t } = useTranslation('flows')
  const query = useQuery(flowsQuery)
  const wanted = useSearchParams()[0].get('open')
  // Without the parameter, before the flows have loaded, or with a key that none of them has, this
  // is falsy and the list is shown. The redirect follows as soon as the loaded list contains the
  // key.
  const open = wanted && query.data?.find(({ flow_key }) => flow_key === wanted)
  // Replaces the entry in the history. Otherwise going back from the editor would land on the
  // address with the parameter and be sent forward again.
  if (open) return <Navigate to={`/super-admin/onboarding-flows/${open.id}`} replace />
  return (
    <Page title={t('nav:onboardingFlows', 'Onboarding Flows')} width="page">
      <QueryView query={query} errorTitle={t('failed', 'The flows could not be loaded')}>
        {(flows) => {
          // The two filters are exact opposites, so a flow appears in one group and never in both.
          const own = flows.filter(({ is_system }) => !is_system)
          const shipped = flows.filter(({ is_system }) => is_system)
          return (
            <>
              <EditorListSection
                title={t('own', 'Made here')}
                badge={own.length}
                empty={t('empty', 'Open one of those below and duplicate it')}
              >
                <FlowList flows={own} />
              </EditorListSection>
              <EditorListSection title={t('ofPlatform', 'Included with the platform')} badge={shipped.length}>
                <FlowList flows={shipped} />
              </EditorListSection>
            </>
          )
        }}
      </QueryView>
    </Page>
  )
}

function FlowList({ flows }: { flows: OnboardingFlow[] }) {
  const { t, i18n } = useTranslation('flows')
  // Both lists on the page ask for this, and the query cache serves them from one entry. Until it
  // arrives the presets count as none.
  const { data: presets = [] } = useQuery(allPresetsQuery)
  return (
    <ul className="divide-y rounded-lg border bg-card">
      {flows.map((flow) => {
        const { id, flow_key, is_active } = flow
        const description = flowText(flow, t)
        // Matched by the key of the flow, as presets do not hold its id.
        const users = presets.filter((preset) => preset.onboarding_flow_key === flow_key)
        // Joins the names by the rules of the current language, in English "A, B, and C". A preset
        // without a display name appears under its key.
        const names = new Intl.ListFormat(i18n.language).format(users.map((one) => one.display_name ?? one.preset_key))
        // The link's after element is stretched over the whole row, which is why the list item is
        // positioned as relative. A press anywhere on the row follows the link.
        return (
          <li key={id} className="relative px-4 py-3 text-sm hover:bg-hover">
            <span className="flex items-center gap-2">
              <Link
                to={`/super-admin/onboarding-flows/${id}`}
                className="font-medium after:absolute after:inset-0 hover:underline"
              >
                {flowName(flow, t)}
              </Link>
              {!is_active && <Tag>{t('isOff', 'Off')}</Tag>}
            </span>
            <span className="block text-xs text-muted-foreground">
              {users.length > 0 ? t('usedBy', 'Used by {{names}}', { names }) : t('unused', 'No preset uses it yet')}
              {description && ` · ${description}`}
            </span>
          </li>
        )
      })}
    </ul>
  )
}
