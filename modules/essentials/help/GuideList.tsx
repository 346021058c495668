/*
 * Lists the help articles grouped by topic, or shows one of them with its answer and action
 * buttons. Which of the two appears follows from the guide prop alone, as nothing is stored here:
 * a click calls onRead with an article id, and the parent has to pass that id back as guide. Links
 * inside an answer take the same path, while action buttons hand their href to onOpen.
 */
import { ArrowLeft, ArrowRight, ChevronRight } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { HelpArticle, HelpTopic } from '~/packages/core/help/helpArticle'
import { answerOf } from '~/packages/core/help/helpFaq'
import { text, type Text } from '~/packages/core/text'
import { Button } from '~/shared/ui/Button'
import { HelpAnswer } from './HelpAnswer'
import { useHelpArticles } from './useHelpArticles'

/**
 * The Record type requires an entry for each HelpTopic. The order of the keys is also the order of
 * the sections on screen, because topicNames is read from this object.
 */
const topics: Record<HelpTopic, Text> = {
  start: text('help:topics.start', 'Getting to know Zorvex'),
  team: text('help:topics.team', 'People and permissions'),
  customers: text('help:topics.customers', 'Customers'),
  work: text('help:topics.work', 'Work'),
  create: text('help:topics.create', 'Create'),
  account: text('help:topics.account', 'Your account'),
}
/**
 * Object.keys is typed as string[], hence the cast. Keys like these come out in the order they are
 * written above.
 */
const topicNames = Object.keys(topics) as HelpTopic[]

type Props = { guide?: string; onRead: (articleId?: string) => void; onOpen: (href: string) => void }

/** All guides by topic, or the one that is read. */
export function GuideList({ guide, onRead, onOpen }: Props) {
  const { t } = useTranslation()
  const { articles } = useHelpArticles()
  // Without a guide, or with an id that no article has, nothing is found and the full list appears
  // instead of an error.
  const read = articles.find(({ id }) => id === guide)
  // Calling onRead without an id is the way back: the parent then holds no guide, and the list is
  // drawn again.
  if (read) return <Guide article={read} onBack={() => onRead()} onRead={onRead} onOpen={onOpen} />
  return topicNames.map((topic) => {
    const own = articles.filter((article) => article.topic === topic)
    // A topic without articles gets no heading either.
    if (own.length === 0) return null
    return (
      <section key={topic} className="mb-5 last:mb-0">
        <h3 className="text-xs font-medium text-subtle-foreground">{t(topics[topic].key, topics[topic].english)}</h3>
        <ul className="-mx-2 mt-1">
          {own.map(({ id, title }) => (
            <li key={id}>
              <button
                type="button"
                onClick={() => onRead(id)}
                className="ring-inset-focus flex min-h-9 w-full items-center gap-2 rounded-md px-2 py-1.5 text-start text-sm hover:bg-hover"
              >
                <span className="min-w-0 flex-1">{t(title.key, title.english)}</span>
                <ChevronRight size={14} className="shrink-0 text-subtle-foreground rtl:-scale-x-100" aria-hidden />
              </button>
            </li>
          ))}
        </ul>
      </section>
    )
  })
}

type GuideProps = Omit<Props, 'guide'> & { article: HelpArticle; onBack: () => void }

function Guide({ article, onBack, onRead, onOpen }: GuideProps) {
  const { t } = useTranslation()
  const { context } = useHelpArticles()
  // The answer and its actions are worked out from the article together with the context, so they
  // are not read off the article directly.
  const { answer, actions } = answerOf(article, context)
  return (
    <article>
      <Button variant="link" size="sm" icon={ArrowLeft} onClick={onBack}>
        {t('help:guides.all', 'All guides')}
      </Button>
      <h3 className="heading mt-2 mb-3 text-lg">{t(article.title.key, article.title.english)}</h3>
      <div className="max-w-read text-base">
        <HelpAnswer text={t(answer.key, answer.english)} onGuide={onRead} />
      </div>
      {actions.length > 0 && (
        <p className="mt-4 flex flex-wrap gap-2">
          {actions.map(({ label, href }) => (
            <Button key={href} trailingIcon={ArrowRight} onClick={() => onOpen(href)}>
              {t(label.key, label.english)}
            </Button>
          ))}
        </p>
      )}
    </article>
  )
}
