import { BookOpen, ChevronRight, MessageSquareWarning, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { answerOf } from '~/packages/core/help/helpFaq'
import { openFeedback } from '~/shared/feedback/openFeedback'
import { openLearningCentre } from '~/shared/help/openHelp'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { AskField } from './AskField'
import { changeHelp } from './helpState'
import { QuestionView } from './QuestionView'
import { SetupScore } from './SetupSteps'
import { useHelpArticles } from './useHelpArticles'
import { useQuestions } from './useQuestions'
import { useSetupChecklist } from './useSetupChecklist'

type Props = {
  /** What it was opened with is asked at once. */
  query: string
  /** Beside the page where there is room, else over its end. */
  hasPlace: boolean
}

const close = () => changeHelp({ ask: undefined })

export function AskPanel({ query, hasPlace }: Props) {
  const { t } = useTranslation('help')
  const navigate = useNavigate()
  const isWide = useMatchMedia('(min-width: 48rem)')
  const { questions, ask, askAgain, read } = useQuestions()
  const end = useRef<HTMLDivElement>(null)
  const asked = useRef('')
  useEffect(() => {
    if (!query.trim() || asked.current === query) return
    asked.current = query
    ask(query)
  }, [query, ask])
  const last = questions.at(-1)
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'end' })
  }, [questions.length, last?.answer])

  const open = (href: string) => {
    // On a phone the panel lies over the page that was asked for.
    if (!isWide) close()
    void navigate(href)
  }
  const readGuide = (guide: string) => changeHelp({ learning: { tab: 'guides', guide } })

  return (
    // Keys are heard on the way up from the fields.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <aside
      aria-label={t('title', 'Help')}
      onKeyDown={(event) => event.key === 'Escape' && close()}
      className={classes(
        'fixed top-topbar bottom-[var(--shell-tabbar-h,0px)] end-0 z-dock flex w-full animate-fade flex-col bg-card shadow-md [--ground:hsl(var(--card))] sm:w-panel sm:border-s',
        hasPlace && 'xl:static xl:shrink-0 xl:shadow-none',
      )}
    >
      <header className="flex h-11 shrink-0 items-center gap-1 border-b ps-4 pe-2">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{t('title', 'Help')}</h2>
        <IconButton
          icon={BookOpen}
          label={t('learning.open', 'Guides and first steps')}
          onClick={() => {
            close()
            openLearningCentre({ tab: 'guides', source: 'ask_overlay' })
          }}
        />
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={close} />
      </header>
      <div className="min-h-0 flex-1 space-y-6 overflow-y-auto px-4 py-4">
        {questions.length === 0 && (
          <>
            <Suggestions onRead={read} />
            <FirstStepsLink />
          </>
        )}
        {questions.map((question) => (
          <QuestionView
            key={question.id}
            question={question}
            onOpen={open}
            onGuide={readGuide}
            onAskAgain={() => askAgain(question)}
          />
        ))}
        <div ref={end} />
      </div>
      <footer className="shrink-0 border-t p-3">
        <AskField onAsk={ask} />
        <div className="mt-2 flex">
          <Button
            size="sm"
            variant="ghost"
            icon={MessageSquareWarning}
            onClick={() => {
              // The picture of the page is to show the page.
              close()
              openFeedback()
            }}
          >
            {t('report.open', 'Report or ask')}
          </Button>
        </div>
      </footer>
    </aside>
  )
}

/** "customers" of "/customers/deals?new". */
const areaOf = (path: string) => path.split(/[/?]/)[1]

/** What people ask first, beginning with what belongs to the page in view. */
function Suggestions({ onRead }: { onRead: (article: HelpArticle) => void }) {
  const { t } = useTranslation()
  const { pathname } = useLocation()
  const { articles, context } = useHelpArticles()
  const isOfPage = (article: HelpArticle) =>
    answerOf(article, context).actions.some(({ href }) => areaOf(href) === areaOf(pathname))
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
function FirstStepsLink() {
  const { t } = useTranslation('help')
  const { readiness } = useSetupChecklist()
  if (readiness.state === 'loading') return null
  return (
    <button
      type="button"
      onClick={() => {
        close()
        openLearningCentre({ tab: 'start', source: 'ask_overlay' })
      }}
      className="block w-full rounded-lg border p-3 text-start hover:bg-hover"
    >
      <span className="mb-2 block text-sm font-medium">{t('checklist.title', 'Set up your workspace')}</span>
      <SetupScore readiness={readiness} />
    </button>
  )
}
