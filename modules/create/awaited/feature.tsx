import { Globe } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

/** Kinds of projects that people have already, and whose editors are still to come. Each takes its entry along. */
export default feature({
  projects: [
    {
      kinds: ['newsletter'],
      forms: [{ id: 'html', label: text('projects:asWebPage', 'Web page'), icon: Globe }],
      download: () => import('./builtPages').then((file) => file.downloadBuiltPage),
    },
  ],
})
