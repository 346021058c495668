import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

const open = { label: text('help:film.open', 'Start a video'), href: '/create/video-editor' }

export const helpArticles: HelpArticle[] = [
  {
    id: 'film-cut',
    order: 200,
    topic: 'create',
    title: text('help:film.cutTitle', 'Cut a video'),
    patterns: [/\b(films?|videos?|clips?|timeline)\b/i, /\b(cut|split|trim|edit|shorten|make|order)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:film.cutAnswer',
      'Drop videos into the editor: they line up on the timeline and play at once, while they are still being uploaded. **S** splits at the playhead, an edge that you drag trims the clip, and a clip that you drag goes between two others. **Space** plays, **J K L** play back, stop and on, and the arrow keys go frame by frame.',
    ),
    actions: [open],
  },
  {
    id: 'film-move',
    order: 210,
    topic: 'create',
    title: text('help:film.moveTitle', 'Make something move in a video'),
    patterns: [
      /\b(films?|videos?|clips?|titles?)\b/i,
      /\b(animat\w+|move\w*|keyframes?|transitions?|dissolve|fade)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:film.moveAnswer',
      'Choose a clip. **Animate** sets how it comes in and goes out. For a movement of your own, press the diamond beside a value under **Place and size**, move the playhead and change the value: the curve below the clip shows what happens in between. Drag a tile from **Transitions** onto a cut to blend two clips.',
    ),
    actions: [open],
  },
  {
    id: 'film-slides',
    order: 220,
    topic: 'create',
    title: text('help:film.slidesTitle', 'Make a video from slides'),
    patterns: [/\b(films?|videos?)\b/i, /\b(slides?|pictures|slideshow)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:film.slidesAnswer',
      'Choose **Slides** in an empty video. Each slide takes images, videos and texts, and lasts as long as its block below is wide. Drag slides into another order, and add music, which plays under all of them.',
    ),
    actions: [open],
  },
  {
    id: 'film-captions',
    order: 230,
    topic: 'create',
    title: text('help:film.captionsTitle', 'Add captions to a video'),
    patterns: [/\b(captions?|subtitles?|transcri\w+)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:film.captionsAnswer',
      'Open **Captions** in the editor. **Captions from speech** writes down what is said. If no speech provider is connected, paste the script, add pauses, and spread it over the video. Click a line to correct its words and times. **Look** changes all captions at once.',
    ),
    actions: [open],
  },
  {
    id: 'film-export',
    order: 240,
    topic: 'create',
    title: text('help:film.exportTitle', 'Export a video as a file'),
    patterns: [/\b(films?|videos?)\b/i, /\b(export|download|save|mp4|webm|file|4k)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:film.exportAnswer',
      'Choose **Export**, then the format, size and quality. You can go on editing: the file shows the video as it was when you started. A small card shows the progress, and keeps the file until you close it. On phones, **Export** is in the menu of the video’s name.',
    ),
    actions: [open],
  },
  {
    id: 'film-template',
    order: 250,
    topic: 'create',
    title: text('help:film.templateTitle', 'Start a video from a template'),
    patterns: [/\b(films?|videos?)\b/i, /\b(templates?|restrict\w*|permissions?|lock\w*|approv\w*)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:film.templateAnswer',
      'Open **Templates** in the editor and choose one: drop your own videos onto its clips and change the words. **Save as template**, in the menu of a video’s name, makes one of your own. Under **Permissions** you set what others may change in it, then publish it.',
    ),
    actions: [open],
  },
]
