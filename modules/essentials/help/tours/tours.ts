import { type Text, text } from '~/packages/core/text'

/** `target` is the `data-tour` of what the step explains. Where that is not on the page, the step is passed over. */
export type TourStep = {
  target: string
  title: Text
  text: Text
  shortcut?: string
  /** The address of a short film, without the theme and ending: "/images/tours/copy" has "copy-light.webm" and "copy-dark.webm" there. */
  film?: string
}

export type Tour = {
  id: string
  title: Text
  /** Where its steps are, for a tour that is not about the frame. */
  page?: string
  /** It is about whatever is open, and passes over what that does not have. */
  isInPlace?: boolean
  steps: TourStep[]
}

export const frameTour: Tour = {
  id: 'frame',
  title: text('help:tours.frame', 'Get to know Zorvex'),
  steps: [
    {
      target: 'global-search',
      title: text('help:tours.search', 'Find anything'),
      text: text('help:tours.searchText', 'People, deals, files and pages, all by one search, from anywhere.'),
      shortcut: '⌘K',
    },
    {
      target: 'quick-create',
      title: text('help:tours.new', 'Begin something new'),
      text: text('help:tours.newText', 'A task, a contact, a design: without leaving the page that you are on.'),
    },
    {
      target: 'help',
      title: text('help:tours.help', 'Ask when you are stuck'),
      text: text('help:tours.helpText', 'Answers, guides and these tours are here.'),
    },
  ],
}

/** Taken within any editor, from its help. */
export const editorTour: Tour = {
  id: 'editor',
  title: text('help:tours.editor', 'A tour of the editor'),
  isInPlace: true,
  steps: [
    {
      target: 'editor-panels',
      title: text('help:tours.panels', 'What you can add'),
      text: text('help:tours.panelsText', 'Each button opens a panel beside your work. Press it again to close it.'),
    },
    {
      target: 'editor-tools',
      title: text('help:tours.tools', 'Tools to draw and write'),
      text: text('help:tours.toolsText', 'Choose one, then click or drag where you want it.'),
    },
    {
      target: 'editor-properties',
      title: text('help:tours.properties', 'What you can set'),
      text: text('help:tours.propertiesText', 'Colors, sizes and more of whatever you have selected are here.'),
    },
    {
      target: 'editor-undo',
      title: text('help:tours.undo', 'Try anything'),
      text: text('help:tours.undoText', 'Your work is saved by itself, and every step can be undone.'),
      shortcut: '⌘Z',
    },
    {
      target: 'editor-name',
      title: text('help:tours.name', 'The whole project'),
      text: text('help:tours.nameText', 'Rename it, go back to an earlier version and more, all behind its name.'),
    },
    {
      target: 'editor-help',
      title: text('help:tours.editorHelp', 'Ask when you are stuck'),
      text: text('help:tours.editorHelpText', 'Say in your own words what you want to do. This tour is here, too.'),
      shortcut: '?',
    },
  ],
}

export const tours: Tour[] = [
  frameTour,
  {
    id: 'first-deal',
    title: text('help:tours.deal', 'Your first deal'),
    page: '/customers/deals?view=board',
    steps: [
      {
        target: 'new-deal',
        title: text('help:tours.newDeal', 'Write down what may come'),
        text: text('help:tours.newDealText', 'A name and a company are enough. The rest can follow.'),
      },
      {
        target: 'deal-views',
        title: text('help:tours.stages', 'See how far each deal is'),
        text: text(
          'help:tours.stagesText',
          'The board has a column for each stage. Drag a deal to its next one, and the figures follow.',
        ),
      },
    ],
  },
  {
    id: 'first-design',
    title: text('help:tours.design', 'Your first design'),
    page: '/create',
    steps: [
      {
        target: 'new-project',
        title: text('help:tours.kinds', 'Choose what it will be'),
        text: text('help:tours.kindsText', 'Each opens in its own editor, with an empty page.'),
      },
      {
        target: 'import-project',
        title: text('help:tours.import', 'Or bring what you have'),
        text: text('help:tours.importText', 'Slides, PDF and Word files become pages that you can change.'),
      },
      {
        target: 'recent-projects',
        title: text('help:tours.recent', 'Go on where you were'),
        text: text('help:tours.recentText', 'What your team worked on last is here.'),
      },
    ],
  },
  {
    id: 'brand',
    title: text('help:tours.brand', 'Your brand in one place'),
    page: '/brand/hub',
    steps: [
      {
        target: 'brand-colors',
        title: text('help:tours.sheet', 'The brand on one sheet'),
        text: text(
          'help:tours.sheetText',
          'Click a color to copy it. “Edit” changes the sheet in place, and every editor follows.',
        ),
        film: '/images/tours/brand',
      },
      {
        target: 'brand-sections',
        title: text('help:tours.library', 'Everything else, by kind'),
        text: text(
          'help:tours.libraryText',
          'Images, videos, sounds and texts, in folders for everyone or for certain groups.',
        ),
      },
      {
        target: 'brand-more',
        title: text('help:tours.kits', 'Kits and their history'),
        text: text('help:tours.kitsText', 'Make another kit for a shop or a season, and read who changed what.'),
      },
      {
        target: 'help',
        title: text('help:tours.again', 'Find this again'),
        text: text('help:tours.againText', 'Answers, guides and this tour are in the help.'),
      },
    ],
  },
]
