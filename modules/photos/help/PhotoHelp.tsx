/*
 * Joins the photo editor's tools and a few further shortcuts into one translated list, and gives
 * it to both the help menu and the tools dialog. Whether the dialog is open is held by the parent:
 * the menu asks for it through showTools(true), closing it calls showTools(false), and the new
 * value comes back as a prop.
 */
import { Gauge } from 'lucide-react'
import { HelpMenu } from '~/modules/create/services/help/HelpMenu'
import { ToolsDialog } from '~/modules/create/services/help/ToolsDialog'
import { helpArticles } from '~/modules/photos/helpArticles'
import { toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { isShowingTools: boolean; showTools: (isShown: boolean) => void; onSpeed: () => void }

export function PhotoHelp({ isShowingTools, showTools, onSpeed }: Props) {
  const { t } = useTranslation('photos')
  // These further commands belong to no tool slot, so their shortcuts are written out here.
  const tools = [
    ...toolSlots.flatMap(toolsOf).map(({ label, shortcut }) => ({ name: t(label.key, label.english), shortcut })),
    { name: t('groupLayers', 'Group'), shortcut: '⌘G' },
    { name: t('duplicate', 'Duplicate'), shortcut: '⌘D' },
    { name: t('fit', 'Whole photo'), shortcut: '⇧1' },
    { name: t('help.swapColors', 'Swap colors'), shortcut: 'X' },
    { name: t('help.defaultColors', 'Black and white'), shortcut: 'D' },
  ]
  return (
    <>
      <HelpMenu
        tools={tools}
        articles={helpArticles}
        onTools={() => showTools(true)}
        entries={[{ icon: Gauge, label: t('speed.title', 'Editor speed'), onSelect: onSpeed }]}
      />
      {isShowingTools && <ToolsDialog tools={tools} onClose={() => showTools(false)} />}
    </>
  )
}
