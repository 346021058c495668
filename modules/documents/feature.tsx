import { FileText, Globe, Hash, LayoutTemplate, Text } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const address = (id: string) => `/create/document-editor?id=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/document-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/DocumentRoute').then((file) => file.DocumentRoute),
    },
    // The application for documents has the same pages as all projects, with documents alone.
    { path: '/create/documents', screen: () => import('./screen/DocumentsApp').then((file) => file.DocumentList) },
    {
      path: '/create/documents/projects',
      screen: () => import('./screen/DocumentsApp').then((file) => file.DocumentList),
    },
    { path: '/create/documents/:id', screen: () => import('./screen/DocumentsApp').then((file) => file.OneDocument) },
  ],
  editors: { document: '/create/document-editor?id=', doc: '/create/document-editor?id=' },
  projects: [
    {
      kinds: ['document'],
      forms: [
        { id: 'pdf', label: text('projects:asPdf', 'PDF'), icon: FileText },
        { id: 'html', label: text('projects:asWebPage', 'Web page'), icon: Globe },
        { id: 'markdown', label: text('projects:asMarkdown', 'Markdown'), icon: Hash },
        { id: 'text', label: text('projects:asText', 'Plain text'), icon: Text },
      ],
      download: () => import('./export/storedDocument').then((file) => file.downloadDocument),
      picture: () => import('./picture/pictureOfDocument').then((file) => file.pictureOfDocument),
      readWaiting: () => import('./import/storeWaitingText').then((file) => file.storeWaitingText),
      print: () => import('./export/storedDocument').then((file) => file.printDocument),
      shown: () => import('./visitors/SharedDocumentPage').then((file) => file.SharedDocumentPage),
    },
  ],
  tiles: [
    {
      order: 20,
      label: text('nav:documents', 'Documents'),
      icon: FileText,
      tone: 'blue',
      href: '/create/documents',
      appId: 'documents',
      permission: 'create',
    },
  ],
  create: [
    {
      order: 100,
      label: text('nav:document', 'Document'),
      action: text('nav:newDocument', 'New Document'),
      icon: FileText,
      href: '/create/document-editor?mode=blank',
      appId: 'documents',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  actions: [
    {
      label: text('nav:documentFromTemplate', 'New document from template'),
      icon: LayoutTemplate,
      href: '/create/document-editor?templates=1',
      appId: 'documents',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  records: [{ kind: 'document', label: text('nav:document', 'Document'), icon: FileText, href: address }],
})
