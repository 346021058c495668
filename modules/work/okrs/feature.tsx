import { Target } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const href = '/essentials/flow/okrs'

export default feature({
  routes: [{ path: href, screen: () => import('./OkrPage').then((file) => file.OkrPage) }],
  navigation: [
    {
      section: 'home',
      group: text('nav:work', 'Work'),
      order: 90,
      href,
      icon: Target,
      label: text('nav:okrs', 'OKRs'),
      keywords: text('places:okrs', 'goals objectives key results targets'),
      permission: 'projects',
    },
  ],
  live: [
    { table: 'hub_objectives', lists: ['objectives'] },
    { table: 'hub_key_results', lists: ['objectives', 'key-results', 'okr-risks', 'project-kr-links'] },
    { table: 'hub_okr_project_links', lists: ['objectives', 'okr-project-links', 'okr-risks', 'project-kr-links'] },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
})
