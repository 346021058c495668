/*
 * Registers the help with the app: the actions that open it, the components that fill named places
 * in the frame and on pages, and the loader of its articles. The components, openers and articles
 * all sit behind dynamic imports, so reading this list fetches none of them. Only the icons and
 * labels are needed at once.
 */
import { BookOpen, CircleQuestionMark, Lightbulb, MessageSquareWarning } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  actions: [
    {
      label: text('nav:showHelp', 'Show help'),
      icon: CircleQuestionMark,
      // Works in two stages: the opener is loaded first, and the opening itself is handed back as
      // a function. Awaiting `run` alone therefore shows nothing.
      run: async () => {
        const { openAsk } = await import('~/shared/help/openHelp')
        return () => openAsk({ source: 'palette' })
      },
    },
    {
      label: text('nav:openLearning', 'Open the learning center'),
      icon: BookOpen,
      run: async () => {
        const { openLearningCentre } = await import('~/shared/help/openHelp')
        return () => openLearningCentre({ source: 'palette' })
      },
    },
    {
      label: text('nav:reportProblem', 'Report a problem'),
      icon: MessageSquareWarning,
      run: async () => {
        const { openFeedback } = await import('~/shared/feedback/openFeedback')
        return () => openFeedback()
      },
    },
    {
      label: text('nav:suggestFeature', 'Suggest a feature'),
      icon: Lightbulb,
      // Shares its opener with the action above, which passes no argument; this one names the kind
      // of message.
      run: async () => {
        const { openFeedback } = await import('~/shared/feedback/openFeedback')
        return () => openFeedback('feature-request')
      },
    },
  ],
  parts: [
    { place: 'home checklist', order: 10, part: () => import('./HomeChecklist').then((file) => file.HomeChecklist) },
    {
      place: 'customers checklist',
      order: 10,
      // The loader resolves to the component itself, so the named export is picked out of the
      // module.
      part: () => import('./CustomerSteps').then((file) => file.CustomerSteps),
    },
    { place: 'operations help', order: 10, part: () => import('./HelpQuestion').then((file) => file.HelpQuestion) },
    { place: 'top bar', order: 10, part: () => import('./HelpButton').then((file) => file.HelpButton) },
    { place: 'dock', order: 20, part: () => import('./HelpDock').then((file) => file.HelpDock) },
    { place: 'listener', order: 20, part: () => import('./HelpOverlaysHost').then((file) => file.HelpOverlaysHost) },
    {
      place: 'listener',
      order: 25,
      part: () => import('./tours/GuidedTourHost').then((file) => file.GuidedTourHost),
    },
    {
      place: 'listener',
      order: 30,
      part: () => import('~/shared/feedback/FeedbackHost').then((file) => file.FeedbackHost),
    },
  ],
  // Kept apart from the list itself, so that the long texts load only when the articles are asked
  // for.
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
