/*
 * Registers the knowledge base with the app: its addresses, its entry in the navigation, how its
 * records are linked, which query lists belong to which table, and what is kept for offline use.
 * Screens, count, folder tree and folder query sit behind dynamic imports, so loading this
 * registration does not load them. The names under live are query key names: 'kb-all-folders' is
 * also the first part of the key in foldersQuery, so the two have to change together.
 */
import { BookOpenText, Library } from 'lucide-react'
import { offlineSource } from '~/packages/core/offline/offlineSource'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'
import { documentAddress } from './address'

export default feature({
  routes: [
    { path: '/intelligence/kb', screen: () => import('./KnowledgeScreen').then((file) => file.KnowledgeScreen) },
    // Former addresses of pages of the wiki.
    { path: '/intelligence/kb/:id', screen: () => import('./FormerPage').then((file) => file.FormerPage) },
  ],
  navigation: [
    {
      section: 'intelligence',
      order: 10,
      href: '/intelligence/kb',
      icon: Library,
      label: text('nav:knowledge', 'Knowledge'),
      keywords: text('places:knowledge', 'knowledge base documents upload for ai'),
      description: text('nav:knowledgeHint', 'Documents that everybody, and the AI, can find'),
      permission: 'knowledge',
      count: () => import('./DocumentCount').then((file) => file.DocumentCount),
      below: () => import('./FolderTree').then((file) => file.FolderTree),
    },
  ],
  records: [
    { kind: 'knowledge', label: text('nav:knowledge', 'Knowledge'), icon: BookOpenText, href: documentAddress },
  ],
  live: [
    {
      table: 'rag_indexed_documents',
      lists: ['kb-folder-docs', 'knowledge-documents', 'hub-ai-doc-count', 'rag-document-status'],
    },
    {
      table: 'document_folders',
      lists: ['kb-all-folders', 'document-folders', 'kb-acl', 'kb-folder-docs', 'hub-ai-doc-count'],
    },
  ],
  offline: [offlineSource('kb-folders', async (workspaceId) => (await import('./folders')).foldersQuery(workspaceId))],
})
