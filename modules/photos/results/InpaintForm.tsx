import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { MissingAI } from '~/shared/connections/MissingAI'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'
import { useAIHere } from './useAIHere'
import { useInpaintTools } from './useInpaintTools'

/** Asks what is to fill the selection. */
export function InpaintForm({ onDone }: { onDone: () => void }) {
  const { t } = useTranslation('photos')
  const { isConnected } = useAIHere()
  const { inpaint } = useInpaintTools()
  const [words, setWords] = useState('')
  if (isConnected === false)
    return (
      <div className="w-64">
        <MissingAI
          text={t('editor:placeholdersPanel.noProvider', 'AI is not available here yet, so nothing can be made here.')}
        />
      </div>
    )
  return (
    <form
      className="grid w-72 max-w-full gap-3"
      onSubmit={(event) => {
        event.preventDefault()
        if (!words.trim()) return
        onDone()
        void inpaint(words.trim())
      }}
    >
      <Textarea
        autoFocus
        rows={2}
        maxLength={1000}
        label={t('results.what', 'What should be there?')}
        value={words}
        onChange={setWords}
      />
      <Button variant="primary" size="sm" type="submit" disabled={!words.trim() || !isConnected}>
        {t('results.inpaint', 'Inpaint')}
      </Button>
    </form>
  )
}
