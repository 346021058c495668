import type { Editor } from '@tiptap/core'
import { Sparkles, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Button } from '~/shared/ui/Button'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import { Input } from '~/shared/ui/Input'
import type { MenuItem } from '~/shared/ui/menuEntries'
import type { AssistChoice, AssistMode } from './composedMail'

const languages = ['en', 'no', 'sv', 'da', 'de', 'fr', 'es', 'it', 'ar']

type Props = {
  modes: AssistMode[]
  editor: Editor | undefined
  isBusy: boolean
  onChoose: (choice: AssistChoice) => void
  /** Brings back the text from before the last proposal was taken. */
  onUndo?: () => void
}

/** What AI does with the text of a mail, or with what is marked in it. */
export function AssistMenu({ modes, editor, isBusy, onChoose, onUndo }: Props) {
  const { t, i18n } = useTranslation('writing')
  const [asking, setAsking] = useState<'write_prompt' | 'reply'>()
  const [isMarked, setMarked] = useState(false)
  const names = new Intl.DisplayNames([i18n.language], { type: 'language' })
  const edit = (subAction: string, label: string): MenuItem => ({
    label,
    onSelect: () => onChoose({ mode: 'edit', subAction }),
  })
  const tones = [
    ['friendly', t('composer.ai.friendly', 'Friendly')],
    ['formal', t('composer.ai.formal', 'Formal')],
    ['direct', t('composer.ai.direct', 'Direct')],
  ] as const
  const canEdit = modes.includes('edit')
  if (asking) {
    return (
      <AskedOutcome
        isReply={asking === 'reply'}
        onAsk={(outcome) => onChoose({ mode: asking, outcome })}
        onClose={() => setAsking(undefined)}
      />
    )
  }
  return (
    <>
      <DropdownMenu
        side="top"
        trigger={
          <Button
            variant="ghost"
            size="sm"
            loading={isBusy}
            onPointerDown={() => setMarked(editor?.state.selection.empty === false)}
            onFocus={() => setMarked(editor?.state.selection.empty === false)}
          >
            <Sparkles size={16} className="text-purple-text" aria-hidden />
            <span className="max-sm:sr-only">
              {canEdit ? t('composer.ai.assist', 'Polish with AI') : t('composer.ai.write', 'Write with AI')}
            </span>
          </Button>
        }
        entries={[
          modes.includes('reply') && {
            label: t('composer.ai.reply', 'Draft a reply'),
            onSelect: () => onChoose({ mode: 'reply' }),
          },
          modes.includes('reply') && {
            label: t('composer.ai.replyWith', 'Say what to answer'),
            onSelect: () => setAsking('reply'),
          },
          modes.includes('write_prompt') && {
            label: t('composer.ai.write', 'Write with AI'),
            onSelect: () => setAsking('write_prompt'),
          },
          'line',
          ...(canEdit
            ? [
                isMarked && { heading: t('composer.ai.marked', 'The marked text') },
                edit('improve', t('composer.ai.improve', 'Improve')),
                edit('shorten', t('composer.ai.shorten', 'Shorten')),
                edit('expand', t('composer.ai.expand', 'Expand')),
                edit('grammar', t('composer.ai.grammar', 'Correct mistakes')),
                {
                  label: t('composer.ai.tone', 'Change tone'),
                  entries: tones.map(([tone, label]) => ({
                    label,
                    onSelect: () => onChoose({ mode: 'edit', subAction: 'tone', tone }),
                  })),
                },
                {
                  label: t('composer.ai.translate', 'Translate'),
                  entries: languages.map((language) => ({
                    label: names.of(language) ?? language,
                    onSelect: () => onChoose({ mode: 'edit', subAction: 'translate', language }),
                  })),
                },
              ]
            : []),
        ]}
      />
      {onUndo && !isBusy && (
        <IconButton size="sm" icon={Undo2} label={t('composer.ai.undo', 'Bring back my text')} onClick={onUndo} />
      )}
    </>
  )
}

type OutcomeProps = { isReply: boolean; onAsk: (outcome: string) => void; onClose: () => void }

/** In a line what the mail should say. */
function AskedOutcome({ isReply, onAsk, onClose }: OutcomeProps) {
  const { t } = useTranslation('writing')
  const [outcome, setOutcome] = useState('')
  const generate = () => {
    if (!outcome.trim()) return
    onAsk(outcome.trim())
    onClose()
  }
  return (
    <form action={generate} className="flex min-w-0 flex-1 items-center gap-2 max-md:order-first max-md:basis-full">
      <div className="min-w-0 flex-1">
        <Input
          size="sm"
          // oxlint-disable-next-line jsx-a11y/no-autofocus -- the person has just asked for this field
          autoFocus
          aria-label={
            isReply
              ? t('composer.ai.replyLabel', 'What should the reply say?')
              : t('composer.ai.outcomeLabel', 'What should this email achieve?')
          }
          placeholder={
            isReply
              ? t('composer.ai.replyPlaceholder', 'Yes, but not before Friday')
              : t('composer.ai.outcomePlaceholder', 'Agree on a day for the visit')
          }
          value={outcome}
          onChange={setOutcome}
          onKeyDown={(event) => {
            if (event.key !== 'Escape') return
            event.stopPropagation()
            onClose()
          }}
        />
      </div>
      <Button size="sm" type="submit" icon={Sparkles}>
        {t('composer.ai.generate', 'Write')}
      </Button>
    </form>
  )
}
