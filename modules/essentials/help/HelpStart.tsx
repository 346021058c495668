/*
 * Fills the help with two parts before a question is asked: up to six suggested articles and a
 * link to the setup checklist. Articles with an action that leads into the area of the current
 * page come first, and others fill the remaining places. Both parts only report the click to the
 * parent through onRead and onFirstSteps.
 */
import { ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useLocation } from 'react-router'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { answerOf } from '~/packages/core/help/helpFaq'
import { SetupScore } from './SetupSteps'
import { useHelpArticles } from './useHelpArticles'
import { useSetupChecklist } from './useSetupChecklist'

type Props = { onRead: (article: HelpArticle) => void; onFirstSteps: () => void }

/** What the help shows before anything is asked. */
export function HelpStart({ onRead, onFirstSteps }: Props) {
  return (
    <>
      <Suggestions onRead={onRead} />
      <FirstStepsLink onOpen={onFirstSteps} />
    </>
  )
}

/** "customers" of "/customers/deals?new". */
const areaOf = (path: string) => path.split(/[/?]/)[1]

/** What people ask first, beginning with what belongs to the page in view. */
function Suggestions({ onRead }: { onRead: (article: HelpArticle) => void }) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const { articles, context } = useHelpArticles()
  // Only the first path segment is compared, so on /customers/42 an article with an action to
  // /customers/deals?new belongs to the page. One matching action is enough, and an article
  // without actions never matches.
  const isOfPage = (article: HelpArticle) =>
    answerOf(article, context).actions.some(({ href }) => areaOf(href) === areaOf(pathname))
  // The two filters are exact opposites, so no article appears twice, and each group keeps its
  // original order. If 2 of 10 articles belong to the page, those 2 are followed by the first 4
  // others; if 7 belong to it, the seventh is cut off.
  const shown = [...articles.filter(isOfPage), ...articles.filter((article) => !isOfPage(article))].slice(0, 6)
  return (
    <section>
      <h3 className="heading text-lg">{t('help:ask.title', 'What would you like to do?')}</h3>
      <ul className="mt-3 -mx-2">
        {shown.map((article) => (
          <li key={article.id}>
            <button
              type="button"
              onClick={() => onRead(article)}
              className="ring-inset-focus flex min-h-9 w-full items-center gap-2 rounded-md px-2 py-1.5 text-start text-sm hover:bg-hover"
            >
              <span className="min-w-0 flex-1">{t(article.title.key, article.title.english)}</span>
              <ChevronRight size={14} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}

/** How far the workspace is set up, with the way to the checklist. */
function FirstStepsLink({ onOpen }: { onOpen: () => void }) {
  const { title, readiness } = useSetupChecklist()
  // No score is shown until its counts are known. A finished setup still keeps its link here,
  // unlike the checklist on Home.
  if (readiness.state === 'loading') return null
  return (
    <button type="button" onClick={onOpen} className="block w-full rounded-lg border p-3 text-start hover:bg-hover">
      <span className="mb-2 block text-sm font-medium">{title}</span>
      <SetupScore readiness={readiness} />
    </button>
  )
}
