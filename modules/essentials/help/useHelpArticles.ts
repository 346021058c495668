import { useSuspenseQuery } from '@tanstack/react-query'
import features from 'virtual:features/help'
import { APP_FAMILIES, expandAppFamilies, type HelpContext } from '~/packages/core/help/helpAudience'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { answerOf, filterHelpEntries } from '~/packages/core/help/helpFaq'
import { moduleKeys } from '~/packages/core/rights/modulePermissions'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { useCurrentWorkspace } from '~/packages/core/workspace/useCurrentWorkspace'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'
import { useFeatures } from '~/shared/nav/featureContext'

async function loadGuides(): Promise<HelpArticle[]> {
  const guides = await Promise.all(features.map(async ({ help }) => (await help?.()) ?? []))
  return guides.flat().toSorted((a, b) => a.order - b.order)
}

/** Who asks, and the articles that hold for them: those whose pages there are. */
export function useHelpArticles() {
  const { currentWorkspace, currentMembership } = useCurrentWorkspace()
  const { apps, isAllAppsIncluded, canAccess } = useModuleAccess()
  const { isOmnarAdmin } = useOmnarContext()
  const { routes } = useFeatures()
  const { data: guides } = useSuspenseQuery({
    queryKey: ['help-guides'],
    queryFn: loadGuides,
    staleTime: Infinity,
    networkMode: 'always',
  })
  const context: HelpContext = {
    brandSlug: currentWorkspace?.brand_slug ?? undefined,
    isEnterprise: currentWorkspace?.is_enterprise ?? false,
    isOperator: isOmnarAdmin,
    role: currentMembership?.role,
    permissions: Object.fromEntries(moduleKeys.map((module) => [module, canAccess(module)])),
    enabledApps: new Set(expandAppFamilies(isAllAppsIncluded ? Object.values(APP_FAMILIES).flat() : apps)),
  }
  const hasPage = ({ href }: { href: string }) => routes.some(({ path }) => path === href.replace(/\?.*/, ''))
  const articles = filterHelpEntries(context, guides).filter((article) =>
    answerOf(article, context).actions.every(hasPage),
  )
  return { context, articles }
}
