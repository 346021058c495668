/*
 * Builds the photo editor's entry for a shared help interface from a translate function and two
 * callbacks. Articles and tools are given as functions, so their work waits until the help asks
 * for them.
 */
import { Gauge } from 'lucide-react'
import { type SlotId, toolSlots, toolsOf } from '~/modules/photos/tools/toolLayout'
import type { EditorHelp } from '~/shared/editor/help/editorHelp'

type Ways = { open: (id: SlotId) => void; showSpeed: () => void }

/** What the help of the photo editor knows. */
export const photoHelp = (t: (key: string, english: string) => string, { open, showSpeed }: Ways): EditorHelp => ({
  // The dynamic import lets the article texts load on the first call.
  articles: () => import('~/modules/photos/helpArticles').then((file) => file.helpArticles),
  entries: [{ icon: Gauge, label: t('photos:speed.title', 'Editor speed'), onSelect: showSpeed }],
  tools: () => [
    ...toolSlots.flatMap(toolsOf).map(({ id, label, shortcut }) => ({
      name: t(label.key, label.english),
      shortcut,
      // Tools from the slots can be opened from the help; the commands after them carry just a
      // name and a key.
      open: () => open(id),
    })),
    { name: t('photos:groupLayers', 'Group'), shortcut: '⌘G' },
    { name: t('photos:duplicate', 'Duplicate'), shortcut: '⌘D' },
    { name: t('photos:fit', 'Whole photo'), shortcut: '⇧1' },
    { name: t('photos:help.swapColors', 'Swap colors'), shortcut: 'X' },
    { name: t('photos:help.defaultColors', 'Black and white'), shortcut: 'D' },
  ],
})
