/*
 * Offers the help menu of the video editor and, on request, a dialog with its keyboard shortcuts.
 * Both get the same list, so they cannot differ. Whether the dialog is open is kept by the parent,
 * which is told through showKeys.
 */
import { HelpMenu } from '~/modules/create/services/help/HelpMenu'
import { ToolsDialog } from '~/modules/create/services/help/ToolsDialog'
import { helpArticles } from '~/modules/videos/helpArticles'
import { useTranslation } from '~/packages/core/languages/useTranslation'

type Props = { isShowingKeys: boolean; showKeys: (isShown: boolean) => void }

export function FilmHelp({ isShowingKeys, showKeys }: Props) {
  const { t } = useTranslation('videos')
  // Built on each render so that the names follow the current language. The shortcuts are texts to
  // show, and no key is bound here: changing one alone does not change what the key does.
  const tools = [
    { name: t('playOrPause', 'Play or pause'), shortcut: 'Space' },
    { name: t('playBack', 'Play backwards, faster each time'), shortcut: 'J' },
    { name: t('pause', 'Pause'), shortcut: 'K' },
    { name: t('playOn', 'Play on, faster each time'), shortcut: 'L' },
    { name: t('frameBack', 'One frame back'), shortcut: '←' },
    { name: t('frameOn', 'One frame on'), shortcut: '→' },
    { name: t('secondBack', 'One second back'), shortcut: '⇧←' },
    { name: t('secondOn', 'One second on'), shortcut: '⇧→' },
    { name: t('toBeginning', 'To the beginning'), shortcut: 'Home' },
    { name: t('toEnd', 'To the end'), shortcut: 'End' },
    { name: t('split', 'Split'), shortcut: 'S' },
    { name: t('setMarker', 'Set marker'), shortcut: 'M' },
    { name: t('delete', 'Delete'), shortcut: 'Delete' },
    { name: t('leaveGap', 'Leave a gap'), shortcut: '⇧Delete' },
  ]
  return (
    <>
      <HelpMenu tools={tools} articles={helpArticles} onTools={() => showKeys(true)} />
      {isShowingKeys && <ToolsDialog tools={tools} onClose={() => showKeys(false)} />}
    </>
  )
}
