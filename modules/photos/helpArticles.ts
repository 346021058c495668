/*
 * Holds the help articles of the photo editor as plain data, with nothing computed beyond building
 * the text objects. The help menu receives the list as it is, the shared editor help loads it when
 * asked, and the help chat takes the id, title and answer of each to search them and to reply with
 * the answer's text. Titles and answers pair a translation key with English words, so the wording
 * can differ by language while ids and patterns stay the same. A change to an answer therefore
 * shows in the menu's data and in the chat's replies alike.
 */
import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

/**
 * One object shared by the actions of every article here, so a change to its label or address
 * changes them all. The address names no particular photo, as the articles are not tied to one.
 */
const open = { label: text('help:photo.open', 'Open a photo'), href: '/create/photo-editor' }

/**
 * The id tells articles apart; order does not, as 178 and 179 are each used twice, and the entries
 * are not sorted by it. Each has two patterns, the first mostly about the task and the second
 * about what it is done to, with some words in both: "crop" alone matches both of photo-crop. The
 * \b marks demand whole words, so "player" does not count as "layer", and plurals or other
 * spellings must be written in, as in "colou?rs?". The patterns carry no g flag, so testing one
 * leaves no position behind. They hold English words, whatever language the titles are translated
 * to.
 */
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
      'Drop images on the photo, paste them, or take them from **Images**. Each becomes a layer in the list at the side, where you can hide, lock, rename and drag it. Choose several and press **⌘G** to group them; a group can line its members up in a row.',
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
      'Choose a layer. Its blend mode and opacity are above the list of layers: go through the modes with the arrow keys, and each shows at once. **Clip to layer below** shows a layer only where the one beneath it is.',
    ),
    actions: [open],
  },
  {
    id: 'photo-text',
    order: 172,
    topic: 'create',
    title: text('help:photo.textTitle', 'Write on a photo'),
    patterns: [
      /\b(text|write|words?|letters?|fonts?|bend|arc|curved?)\b/i,
      /\b(photos?|pictures?|bend|arc|curved?)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.textAnswer',
      'Press **T** and click where the text begins. Double-click it to write in it again, and press Esc to leave it. Select single words to give them another font, color or size. **Bend** lets the whole text run along an arc or wave like a flag.',
    ),
    actions: [open],
  },
  {
    id: 'photo-crop',
    order: 174,
    topic: 'create',
    title: text('help:photo.cropTitle', 'Crop a photo, or one layer of it'),
    patterns: [/\b(crop|cut|trim|4:5|square|proportions?)\b/i, /\b(photos?|pictures?|layers?|crop)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.cropAnswer',
      'Choose **Crop**, choose the proportions or type the size, and press Enter. Esc leaves everything as it was. With **Layer** only the chosen layer is cropped: **Reset crop** in its properties brings back what was cut off, whenever you like.',
    ),
    actions: [open],
  },
  {
    id: 'photo-adjust',
    order: 176,
    topic: 'create',
    title: text('help:photo.adjustTitle', 'Correct the colors of a photo'),
    patterns: [
      /\b(colou?rs?|brightness|brighter|darker|contrast|curves?|levels|saturation|adjust|black and white)\b/i,
      /\b(photos?|pictures?|layers?|curves?|levels)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.adjustAnswer',
      'Open **Adjust** and choose what to change. It becomes a layer that works on everything below it, or with **Only the layer below** on one layer. Its switch shows the difference. Double-click the name of a slider to reset it.',
    ),
    actions: [open],
  },
  {
    id: 'photo-grid',
    order: 178,
    topic: 'create',
    title: text('help:photo.gridTitle', 'Place things by columns and rows'),
    patterns: [/\b(grids?|columns?|rows?|snap|align|margins?)\b/i, /\b(photos?|pictures?|grids?|snap)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.gridAnswer',
      'Choose no layer, and add a grid under **Grids**. What you drag then snaps to its columns and rows, and a new text fills the nearest column. **Snap to** sets which of them things snap to, if any.',
    ),
    actions: [open],
  },
  {
    id: 'photo-select',
    order: 177,
    topic: 'create',
    title: text('help:photo.selectTitle', 'Select a part of a photo'),
    patterns: [
      /\b(select|selection|lasso|marquee|wand|cut ?out|feather|background)\b/i,
      /\b(photos?|pictures?|selection|lasso|wand|parts?)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.selectAnswer',
      'Press **W** and click a color, **M** for a rectangle or **L** to draw around something. Press and hold a tool to see similar ones. Shift adds, Alt takes away. Everything you do next stays within the selection: painting, **Delete**, a mask, an adjustment. Esc ends it.',
    ),
    actions: [open],
  },
  {
    id: 'photo-paint',
    order: 179,
    topic: 'create',
    title: text('help:photo.paintTitle', 'Paint on a photo, and retouch it'),
    patterns: [
      /\b(paint|brush|eras(e|er)|retouch|heal|clone|stamp|liquify|blur|lighten|darken)\b/i,
      /\b(photos?|pictures?|brush|paint|retouch|heal|clone|scratch|crack)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.paintAnswer',
      'Choose an image in the list of layers and press **B** for the brush or **E** for the eraser; **[** and **]** change the size. The healing brush takes away what you paint over. For the clone stamp, hold Alt and click what to copy first. The effects brush changes no pixels: **Erase** takes its effect off again.',
    ),
    actions: [open],
  },
  {
    id: 'photo-mockup',
    order: 181,
    topic: 'create',
    title: text('help:photo.mockupTitle', 'Put a design on something in a photo'),
    patterns: [
      /\b(mockups?|mock-ups?|designs?|logo|label|mugs?|print|products?|remove|price tag)\b/i,
      /\b(photos?|pictures?|mockups?|mock-ups?|mugs?|products?)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.mockupAnswer',
      'Select the surface with the wand, press **Fit artwork** and choose the design. Drag its corners, and **Apply**. It stays a layer that you can edit again, and that offers **Update** when the design has changed. **Smart remove** lets what is around a selection take its place.',
    ),
    actions: [open],
  },
  {
    id: 'photo-import',
    order: 178,
    topic: 'create',
    title: text('help:photo.importTitle', 'Open PSD, PDF and SVG files with their layers'),
    patterns: [/\b(import|open|bring|psd|pdf|svg)\b/i, /\b(layers?|psd|pdf|svg|photos?|logo)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:photo.importAnswer',
      'Drop the file on the photo, or choose **Import** in the menu of its name. **As layers** keeps groups, texts, shapes and masks as they were; **As one image** is quicker. You are told what could not be imported, and one undo takes all of it away again.',
    ),
    actions: [open],
  },
  {
    id: 'photo-pen',
    order: 179,
    topic: 'create',
    title: text('help:photo.penTitle', 'Draw paths, and join shapes'),
    patterns: [
      /\b(pen|paths?|curves?|combine|join|unite|subtract|shapes?)\b/i,
      /\b(photos?|pen|paths?|shapes?|draw)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:photo.penAnswer',
      'Press **P** for the pen. Each click sets a corner, dragging bends the line, and a click on the first point closes the path. Make it a selection, a shape or a mask in the bar below. With a shape chosen the pen moves its points. To join shapes or cut one out of another, choose them and open **Combine**.',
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
      '**Export** saves a PNG or WebP with its transparency, or a JPEG at 300 dpi for paper. Choose the size and the quality, and see how large the file gets. In **My Projects** the menu of the photo saves it in its own size.',
    ),
    actions: [open],
  },
]
