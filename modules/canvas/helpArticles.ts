import type { HelpArticle } from '~/packages/core/help/helpArticle'
import { text } from '~/packages/core/text'

export const helpArticles: HelpArticle[] = [
  {
    id: 'whiteboard',
    order: 112,
    topic: 'create',
    title: text('help:whiteboard.title', 'Plan together on a whiteboard'),
    patterns: [
      /\bwhiteboards?\b|\b(brainstorm|retrospective|mind ?map)/i,
      /\b(notes?|sticky|stickies|sections?|connectors?|arrows?|stamps?|timer|votes?|voting|plan|draw|use|start|begin)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:whiteboard.answer',
      `Choose **Whiteboard** on Start and write on the first note. **⌘Enter** (Ctrl+Enter on Windows) makes the next one beside it. Press **N** for a note anywhere, **R** to draw a section, **L** to join two things with a line, **S** for stamps, and **/** to insert a template by its name. **F** shows everything.

The clock in the top bar starts a timer that everybody present sees, or a vote with three votes each.`,
    ),
    actions: [
      {
        label: text('help:whiteboard.open', 'Start a whiteboard'),
        href: '/create/editor?mode=blank&product=whiteboard',
      },
    ],
  },
  {
    id: 'variations',
    order: 113,
    topic: 'create',
    title: text('help:variations.title', 'Make a version of a design for each row of a table'),
    patterns: [
      /\b(placeholders?|variations?|versions?|badges?|certificates?|name ?tags?|mail ?merge|data ?merge|batch)\b/i,
      /\b(table|rows?|spreadsheet|csv|excel|many|each|generate|fill|make)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:variations.answer',
      `Open the design and choose **Placeholders** on the left. **Find placeholders** proposes what changes from one version to the next, and **Add placeholder** puts a new one on the page, or connects the element that you have selected.

Then press **Generate variations** and choose a table: each column fills a placeholder. Step through the rows, correct what is wrong, and press **Make**. You get one new design with the pages of each row, ready to be exported together.`,
    ),
    actions: [{ label: text('help:variations.open', 'Open my projects'), href: '/create/projects' }],
  },
  {
    id: 'design-sizes',
    order: 114,
    topic: 'create',
    title: text('help:sizes.title', 'Get a design in another size'),
    patterns: [
      /\b(designs?|posts?|stor(y|ies)|banners?|slides?|pages?|formats?)\b/i,
      /\b(resiz(e|ing)|sizes?|dimensions?|larger|smaller|adapt)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:sizes.answer',
      `Open the design and press **Resize** on the right, below its width and height. Tick every size that you need, such as Story and Banner, and press **Make copies**. The copies lie beside the original, and you are told if something did not fit.

To change the design itself, choose **This design itself**. Undo takes that back.`,
    ),
    actions: [{ label: text('help:sizes.open', 'Open my projects'), href: '/create/projects' }],
  },
  {
    id: 'template-rules',
    order: 115,
    topic: 'create',
    title: text('help:templateRules.title', 'Decide what others may change in a template'),
    patterns: [/\btemplates?\b/i, /\b(rules?|lock|locked|permissions?|restrict|allow|may change|profiles?)\b/i],
    requiredPermission: 'create',
    answer: text(
      'help:templateRules.answer',
      `Open the template, select a text or an image, and choose **Rules** on the right. There you allow or forbid what people do with it, and say what can be written. With nothing selected you decide about the whole design: downloads, prints, sharing, formats and backgrounds.

**View as: Restricted** shows you what the others will meet. **Profiles** keeps the rules for other templates, and gives them to several at once.`,
    ),
    actions: [{ label: text('help:templateRules.open', 'Open templates'), href: '/create/templates' }],
  },
  {
    id: 'design-pictures',
    order: 117,
    topic: 'create',
    title: text('help:designPictures.title', 'Find images and videos, and put them on the page'),
    patterns: [
      /\b(pictures?|photos?|images?|logos?|videos?|youtube)\b/i,
      /\b(add|find|insert|replace|place|page|design|background|upload)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:designPictures.answer',
      `In a design, open **Brand**, **Uploads** or **Stock** on the left. Click an image to add it, or drag it to where it should be.

To put it in the place of another one, select that one first, then choose **Replace** on the new image. The menu on each image also makes it the background of the page, and moves your own ones into folders.

Videos have a tab of their own in each of the three. Under **Uploads** you can also add one by its YouTube link.`,
    ),
    actions: [{ label: text('help:designPictures.open', 'Open my projects'), href: '/create/projects' }],
  },
  {
    id: 'design-reuse',
    order: 118,
    topic: 'create',
    title: text('help:designReuse.title', 'Use texts and blocks again, and get the text out of images'),
    patterns: [
      /\b(texts?|blocks?|scan|photo(graph)?ed|ocr|phone|address)\b/i,
      /\b(reuse|again|save|keep|read|recogni[sz]e|extract|company|design)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:designReuse.answer',
      `In a design, open **Text** on the left. **Blocks** has ready-made ones and those that your colleagues saved: right-click something on the page and choose **Save for reuse** to add yours. **Mine** keeps texts for you alone.

The company’s phone number, address and the like are listed below the text styles. On the page they change by themselves when they change in the settings.

To get the words out of an image, select it and open **Read text**.`,
    ),
    actions: [{ label: text('help:designPictures.open', 'Open my projects'), href: '/create/projects' }],
  },
  {
    id: 'design-colours',
    order: 119,
    topic: 'create',
    title: text('help:designColours.title', 'Give a whole design other colors, or the look of the brand'),
    patterns: [
      /\b(colou?rs?|palettes?|brand|look|styles?|recolou?r|cut-?outs?|background)\b/i,
      /\b(designs?|pages?|change|replace|apply|whole|all|shuffle|refine)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:designColours.answer',
      `In a design, open **Colors** on the left. The pencil beside a color replaces it on all pages. Point at a palette to see the design in it, click to keep it, and **Shuffle** to spread its colors another way.

**Apply brand**, under **Brand**, gives the design the colors, fonts and logo of a brand kit, and shows you the first page before and after. Text that would be hard to read gets another color.

To correct a cut-out, select the image and choose **Refine**: the brush takes parts away or brings them back.`,
    ),
    actions: [{ label: text('help:designPictures.open', 'Open my projects'), href: '/create/projects' }],
  },
  {
    id: 'design-history',
    order: 116,
    topic: 'create',
    title: text('help:designHistory.title', 'Return to an earlier state of a design'),
    patterns: [
      /\b(designs?|slides?|presentations?|whiteboards?|decks?)\b/i,
      /\b(earlier|previous|old|older|former|yesterday|versions?|history|restore|go back)\b/i,
    ],
    requiredPermission: 'create',
    answer: text(
      'help:designHistory.answer',
      'Open the design, and **History** at the side. It lists each step since you opened it, and the versions from before. Click one to look at it, or choose **Restore**. You can always return to where your work was.',
    ),
    actions: [{ label: text('help:designHistory.open', 'Open my projects'), href: '/create/projects' }],
  },
]
