import type { EditorHelp } from '~/shared/editor/help/editorHelp'

/** What the help of the film editor knows. */
export const filmHelp = (t: (key: string, english: string) => string): EditorHelp => ({
  articles: () => import('~/modules/videos/helpArticles').then((file) => file.helpArticles),
  tools: () => [
    { name: t('videos:playOrPause', 'Play or pause'), shortcut: 'Space' },
    { name: t('videos:playBack', 'Play backwards, faster each time'), shortcut: 'J' },
    { name: t('videos:pause', 'Pause'), shortcut: 'K' },
    { name: t('videos:playOn', 'Play on, faster each time'), shortcut: 'L' },
    { name: t('videos:frameBack', 'One frame back'), shortcut: '←' },
    { name: t('videos:frameOn', 'One frame on'), shortcut: '→' },
    { name: t('videos:secondBack', 'One second back'), shortcut: '⇧←' },
    { name: t('videos:secondOn', 'One second on'), shortcut: '⇧→' },
    { name: t('videos:toBeginning', 'To the beginning'), shortcut: 'Home' },
    { name: t('videos:toEnd', 'To the end'), shortcut: 'End' },
    { name: t('videos:split', 'Split'), shortcut: 'S' },
    { name: t('videos:setMarker', 'Set marker'), shortcut: 'M' },
    { name: t('videos:delete', 'Delete'), shortcut: 'Delete' },
    { name: t('videos:leaveGap', 'Leave a gap'), shortcut: '⇧Delete' },
  ],
})
