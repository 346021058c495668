import { CircleHelp } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import type { EditorHelp, EditorTool } from './editorHelp'
import { HelpMenu } from './HelpMenu'

/** The help in the frame of an editor: a button in the top bar, on small screens an entry in the menu of the name. */
export function useFrameHelp(
  help: EditorHelp = {},
  panels: EditorTool[],
): { open: () => void; entries: MenuEntry[]; menu: ReactNode } {
  const { t } = useTranslation('editor')
  const [isOpen, setOpen] = useState(false)
  const hasRoom = useMatchMedia('(min-width: 64rem)')
  const open = () => setOpen(true)
  return {
    open,
    entries: hasRoom ? [] : ['line', { label: t('help.title', 'Help'), icon: CircleHelp, onSelect: open }],
    menu: <HelpMenu help={help} panels={panels} hasRoom={hasRoom} isOpen={isOpen} onOpenChange={setOpen} />,
  }
}
