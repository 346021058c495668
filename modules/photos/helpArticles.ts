import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

const open = { label: text('help:photo.open', 'Open a photo'), href: '/create/photo-editor' }

export const helpArticles: HelpArticle[] = [
  {
    id: 'photo-layers',
    order: 160,
    topic: 'create',
    title: text('help:photo.layersTitle', 'Build a photo up in layers'),
    patterns: [/\b(layers?|groups?|photos?|pictures?)\b/i, /\b(add|group|order|reorder|hide|lock|move|layers?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.layersAnswer',
      'Drop pictures on the photo, paste them, or take them from **Images**. Each becomes a layer in the list at the side, where you can hide, lock, rename and drag it. Choose several and press **⌘G** to group them; a group can line its members up in a row.',
    ),
    actions: [open],
  },
  {
    id: 'photo-blend',
    order: 170,
    topic: 'create',
    title: text('help:photo.blendTitle', 'Blend layers, and clip one to another'),
    patterns: [/\b(blend|clip|opacity|fade|multiply)\b/i, /\b(layers?|photos?|pictures?|blend)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.blendAnswer',
      'Choose a layer. Its blend mode and opacity are above the list of layers: walk through the modes with the arrow keys, and each shows at once. **Clip to layer below** shows a layer only where the one beneath it is.',
    ),
    actions: [open],
  },
  {
    id: 'photo-export',
    order: 180,
    topic: 'create',
    title: text('help:photo.exportTitle', 'Save a photo as a file'),
    patterns: [/\b(export|download|save|print|dpi|png|jpe?g)\b/i, /\b(photos?|pictures?|png|jpe?g|dpi)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.exportAnswer',
      '**Export** saves a PNG with its transparency, or a JPEG at 300 dpi for paper. Both have the size of the photo. In **My Projects** the same is behind the menu of the photo.',
    ),
    actions: [open],
  },
]
