import type { EditorHelp } from '~/shared/editor/help/editorHelp'

/** What the help of the film editor knows. */
export const filmHelp = (t: (key: string, english: string) => string): EditorHelp => ({
  articles: () => import('~/modules/videos/helpArticles').then((file) => file.helpArticles),
  tools: () => [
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
  ],
})
