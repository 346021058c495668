import { useEffect, useRef, useState } from 'react'
import { useBrandToWear } from '~/modules/canvas/brand/useBrandToWear'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { tabText } from '~/packages/db/textStore'
import { useMediaSearch } from '~/shared/drawing/panels/mediaSearch'
import { useObservable } from '~/shared/editor/observable'
import { QuestionField } from '~/shared/writing/QuestionField'
import { AskedAbout } from './AskedAbout'
import { AttachButton } from './AttachButton'
import { Beginnings } from './Beginnings'
import { BrandInUse } from './BrandInUse'
import { ChatMessage } from './ChatMessage'
import { useDesignChat } from './useDesignChat'

/** Makes designs and changes them, as somebody asks for it in plain words. */
export function AssistantPanel() {
  const { t } = useTranslation('editor')
  const { designId } = useCanvasEditor()
  const brand = useBrandToWear()
  const { chat, around } = useDesignChat(brand)
  const messages = useObservable(chat.messages)
  const draftKey = `zorvex:design-question:${designId}`
  const { words } = useMediaSearch()
  // Somebody looked for it elsewhere, and found nothing.
  useState(() => words && tabText.set(draftKey, t('aiAssistant.draw', 'Draw {{words}}', { words })))
  const end = useRef<HTMLDivElement>(null)
  const last = messages.at(-1)
  useEffect(() => {
    end.current?.scrollIntoView({ block: 'nearest' })
  }, [last])
  const ask = (request: string) => chat.ask(request, around)
  const [welcome, ...said] = messages
  const isNew = said.length === 0
  const field = (
    <div className="shrink-0 px-4 pb-2">
      <AskedAbout chat={chat} />
      <QuestionField
        label={t('aiAssistant.request', 'What you want')}
        placeholder={isNew && welcome ? welcome.content : t('aiAssistant.askChange', 'Ask for a change')}
        draftKey={draftKey}
        action={t('aiAssistant.ask', 'Ask')}
        onAsk={ask}
        stop={last?.isLoading ? { label: t('aiAssistant.stop', 'Stop'), onClick: chat.stop } : undefined}
      />
      <div className="flex min-h-8 items-center justify-between gap-2 pt-1">
        <BrandInUse {...brand} />
        <AttachButton chat={chat} />
      </div>
    </div>
  )
  if (isNew) {
    return (
      <div className="min-h-0 flex-1 overflow-y-auto pt-1">
        {field}
        <div className="px-4 pb-4">
          <Beginnings onAsk={ask} />
        </div>
      </div>
    )
  }
  return (
    <>
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-3" aria-live="polite">
        <div className="flex min-h-full flex-col justify-end gap-3">
          {said.map((message) => (
            <ChatMessage key={message.id} message={message} chat={chat} around={around} />
          ))}
          <div ref={end} />
        </div>
      </div>
      {field}
    </>
  )
}
