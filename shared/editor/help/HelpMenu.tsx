import { CircleHelp } from 'lucide-react'
import { Suspense, useState } from 'react'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { IconButton } from '~/shared/ui/IconButton'
import { Popover } from '~/shared/ui/Popover'
import { Sheet } from '~/shared/ui/Sheet'
import type { EditorHelp, EditorTool } from './editorHelp'
import { toolsInView } from './toolsInView'

const HelpContent = lazyPart(() => import('./HelpContent').then((file) => file.HelpContent))
const ToolsDialog = lazyPart(() => import('./ToolsDialog').then((file) => file.ToolsDialog))

type Props = {
  help: EditorHelp
  /** Those that every editor has. */
  panels: EditorTool[]
  /** For its button in the top bar. */
  hasRoom: boolean
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
}

/** Answers questions on an editor from its top bar. */
export function HelpMenu({ help, panels, hasRoom, isOpen, onOpenChange }: Props) {
  const { t } = useTranslation('editor')
  const [isShowingTools, showTools] = useState(false)
  const title = t('help.title', 'Help')
  const allTools = () => [...panels, ...(help.tools ?? toolsInView)()]
  const close = () => onOpenChange(false)
  const content = (
    <Suspense fallback={<div className="h-40" />}>
      <HelpContent help={help} tools={allTools} onTools={() => showTools(true)} close={close} />
    </Suspense>
  )
  return (
    <>
      {hasRoom ? (
        <Popover
          align="end"
          label={title}
          isOpen={isOpen}
          onOpenChange={onOpenChange}
          trigger={<IconButton icon={CircleHelp} label={title} shortcut="?" data-tour="editor-help" />}
        >
          {content}
        </Popover>
      ) : (
        isOpen && (
          <Sheet side="bottom" title={title} onClose={close}>
            <div className="p-4">{content}</div>
          </Sheet>
        )
      )}
      <Suspense>{isShowingTools && <ToolsDialog tools={allTools()} onClose={() => showTools(false)} />}</Suspense>
    </>
  )
}
