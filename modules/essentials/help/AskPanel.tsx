import { BookOpen, MessageSquareWarning, X } from 'lucide-react'
import { useEffect, useRef } from 'react'
import { useBackCloses } from '~/packages/core/boot/useBackCloses'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { openFeedback } from '~/shared/feedback/openFeedback'
import type { LearningTab } from '~/shared/help/openHelp'
import { useDockPlace } from '~/shared/nav/useDockPlace'
import { Button } from '~/shared/ui/Button'
import { classes } from '~/shared/ui/classes'
import { IconButton } from '~/shared/ui/IconButton'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { QuestionField } from '~/shared/writing/QuestionField'
import { changeHelp } from './helpState'
import { HelpStart } from './HelpStart'
import { showLearningCentre } from './openings'
import { QuestionView } from './QuestionView'
import { useQuestions } from './useQuestions'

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
  const workspaceId = useWorkspaceId()
  const isWide = useMatchMedia('(min-width: 48rem)')
  const { questions, ask, askAgain, read } = useQuestions()
  const end = useRef<HTMLDivElement>(null)
  const asked = useRef('')
  useDockPlace(close)
  useBackCloses(close)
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
  const learn = (tab: LearningTab) => {
    close()
    showLearningCentre(workspaceId, tab, 'ask_overlay')
  }
  const readGuide = (guide: string) => changeHelp({ learning: { tab: 'guides', guide } })

  return (
    // Keys are heard on the way up from the fields.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions
    <aside
      aria-label={t('title', 'Help')}
      onKeyDown={(event) => event.key === 'Escape' && close()}
      className={classes(
        'fixed top-[calc(var(--spacing-topbar)+var(--inset-top,0px))] bottom-[var(--shell-tabbar-h,0px)] end-0 z-dock flex w-full animate-fade flex-col bg-card shadow-md [--ground:hsl(var(--card))] sm:w-panel sm:border-s',
        hasPlace && 'xl:static xl:shrink-0 xl:shadow-none',
      )}
    >
      <header className="flex h-11 shrink-0 items-center gap-1 border-b ps-4 pe-2">
        <h2 className="min-w-0 flex-1 truncate text-sm font-semibold">{t('title', 'Help')}</h2>
        <IconButton
          icon={BookOpen}
          label={t('learning.open', 'Guides and first steps')}
          onClick={() => learn('guides')}
        />
        <IconButton icon={X} iconSize={18} label={t('common:close', 'Close')} onClick={close} />
      </header>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 py-4 [&>*+*]:mt-6">
        {questions.length === 0 && <HelpStart onRead={read} onFirstSteps={() => learn('start')} />}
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
        <QuestionField
          label={t('ask.field', 'Your question')}
          placeholder={t('ask.placeholder', 'Ask how to do something')}
          draftKey="zorvex:ask:help"
          action={t('ask.send', 'Ask')}
          onAsk={ask}
        />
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
