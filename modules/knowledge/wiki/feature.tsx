import { BookOpenText, FileText } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { pageAddress } from './pages'

export default feature({
  routes: [
    { path: '/intelligence/wiki', screen: () => import('./WikiScreen').then((file) => file.WikiScreen) },
    { path: '/knowledge/:pageId', screen: () => import('./screen/PageScreen').then((file) => file.PageScreen) },
  ],
  navigation: [
    {
      section: 'intelligence',
      order: 15,
      href: '/intelligence/wiki',
      isBasic: true,
      activePrefixes: ['/knowledge'],
      icon: BookOpenText,
      label: text('nav:wiki', 'Wiki'),
      keywords: text('places:wiki', 'notes pages handbook how-to documentation intranet'),
      description: text('nav:wikiHint', 'Pages that the company writes together'),
      permission: 'knowledge',
      below: () => import('./PageTree').then((file) => file.PageTree),
    },
  ],
  records: [{ kind: 'page', label: text('nav:wikiPage', 'Wiki page'), icon: FileText, href: pageAddress }],
  live: [
    { table: 'pages', lists: ['pages'] },
    { table: 'knowledge_folders', lists: ['knowledge-folders', 'pages'] },
    { table: 'page_backlinks', lists: ['page-backlinks'] },
  ],
})
