import type { Editor } from '@tiptap/core'
import { Link2, Trash2, Type } from 'lucide-react'
import { Suspense, useState, type ReactNode } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { keepFocus } from '~/shared/writing/keepFocus'
import { AssistMenu } from './AssistMenu'
import type { ComposedFiles, ComposerAssist } from './composedMail'
import { AttachButtons } from './ComposerFiles'
import type { Assistance } from './useAssistance'

const FormatRow = lazyPart(() => import('./FormatRow').then((file) => file.FormatRow))

type Props = {
  editor: Editor | undefined
  files?: ComposedFiles
  aiAssist?: ComposerAssist
  assistance: Assistance
  /** What a mail can begin with. */
  templates?: ReactNode
  note?: ReactNode
  onDiscard?: () => void
  /** The button that sends. */
  children: ReactNode
}

/** The foot of the composer. */
export function ComposerTools(props: Props) {
  const { editor, files, aiAssist, assistance, templates, note, onDiscard, children } = props
  const { t } = useTranslation('writing')
  const [isFormatting, setFormatting] = useState(false)
  const [isLinking, setLinking] = useState(false)
  return (
    <>
      {editor && (
        <Suspense fallback={null}>
          <FormatRow editor={editor} isLinking={isLinking} onLinking={setLinking} isOpen={isFormatting} />
        </Suspense>
      )}
      <footer className="flex shrink-0 items-center gap-1 border-t px-3 py-2 max-md:flex-wrap">
        <IconButton
          size="sm"
          icon={Type}
          label={t('composer.format', 'Format')}
          aria-pressed={isFormatting}
          disabled={!editor}
          onClick={() => setFormatting(!isFormatting)}
          {...keepFocus}
        />
        <IconButton
          size="sm"
          icon={Link2}
          label={t('link', 'Link')}
          aria-pressed={isLinking}
          disabled={!editor}
          onClick={() => setLinking(!isLinking)}
          {...keepFocus}
        />
        {files && <AttachButtons onAdd={files.onAdd} />}
        {templates}
        {aiAssist && (
          <>
            <span className="mx-1 h-4 border-s" />
            <AssistMenu
              modes={aiAssist.modes}
              editor={editor}
              isBusy={assistance.isWriting}
              onChoose={assistance.run}
              onUndo={assistance.undo}
            />
          </>
        )}
        <span className="min-w-0 flex-1 text-end text-xs text-muted-foreground">{note}</span>
        {onDiscard && (
          <IconButton size="sm" icon={Trash2} label={t('composer.discard', 'Discard email')} onClick={onDiscard} />
        )}
        <span className="contents max-md:hidden">{children}</span>
      </footer>
    </>
  )
}
