/*
 * Draws the learning centre as a dialog with a question field and three tabs. The tab and the open
 * guide come from the shared help state through props and are changed with changeHelp, so a guide
 * link elsewhere can open the dialog at the right place. Only the typed question is local.
 * Following a step, starting a tour or asking a question closes the dialog.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNavigate } from 'react-router'
import { openAsk } from '~/shared/help/openHelp'
import { Dialog } from '~/shared/ui/Dialog'
import { SearchField } from '~/shared/ui/SearchField'
import { Tabs } from '~/shared/ui/Tabs'
import { FirstSteps } from './FirstSteps'
import { GuideList } from './GuideList'
import { changeHelp, type HelpState } from './helpState'
import { TourList } from './tours/TourList'
import { WhatsNewList } from './WhatsNewList'

/**
 * Clearing learning is what removes the dialog, since HelpOverlaysHost draws it only while that is
 * set.
 */
const close = () => changeHelp({ learning: undefined })

/** First steps, guides and news of the product, over any page. */
export function LearningCentre({ learning: { tab, guide } }: { learning: NonNullable<HelpState['learning']> }) {
  const { t } = useTranslation('help')
  const navigate = useNavigate()
  const [question, setQuestion] = useState('')
  // The dialog does not depend on the route, so navigating alone would leave it lying over the
  // page just opened.
  const open = (href: string) => {
    close()
    void navigate(href)
  }
  const ask = () => {
    // A blank question does nothing and leaves the dialog open.
    if (!question.trim()) return
    close()
    openAsk({ query: question, source: 'learning_center' })
  }
  // Switching tabs writes learning without a guide, so coming back to the guides starts at the
  // list and not at the article read last.
  return (
    <Dialog size="lg" title={t('learning.title', 'Learning center')} onClose={close}>
      <SearchField
        label={t('learning.ask', 'Ask a question')}
        value={question}
        onChange={setQuestion}
        onKeyDown={(event) => {
          // No form surrounds the field here, so Enter has to be caught to send the question.
          // Other keys go on to the field untouched.
          if (event.key !== 'Enter') return
          event.preventDefault()
          ask()
        }}
      />
      <div className="mt-3">
        <Tabs
          label={t('learning.title', 'Learning center')}
          value={tab}
          onChange={(next) => changeHelp({ learning: { tab: next } })}
          tabs={[
            { value: 'start', label: t('learning.start', 'First steps') },
            { value: 'guides', label: t('learning.guides', 'Guides') },
            { value: 'new', label: t('learning.new', 'What’s new') },
          ]}
        />
      </div>
      <div role="tabpanel" className="h-[min(28rem,55dvh)] overflow-y-auto pt-4">
        {tab === 'start' && (
          <>
            <FirstSteps onOpen={open} />
            <TourList onStart={close} />
          </>
        )}
        {tab === 'guides' && (
          <GuideList
            guide={guide}
            onRead={(next) => changeHelp({ learning: { tab: 'guides', guide: next } })}
            onOpen={open}
          />
        )}
        {tab === 'new' && <WhatsNewList onFollow={close} />}
      </div>
    </Dialog>
  )
}
