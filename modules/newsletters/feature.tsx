import { Globe, Mail } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

const address = (id: string) => `/create/email-editor?design=${encodeURIComponent(id)}`

export default feature({
  routes: [
    {
      path: '/create/email-editor',
      hasOwnFrame: true,
      admitsGuests: true,
      screen: () => import('./screen/NewsletterRoute').then((file) => file.NewsletterRoute),
    },
  ],
  editors: { newsletter: '/create/email-editor?design=', email: '/create/email-editor?design=' },
  projects: [
    {
      kinds: ['newsletter'],
      forms: [{ id: 'html', label: text('projects:asWebPage', 'Web page'), icon: Globe }],
      download: () => import('./content/downloadMail').then((file) => file.downloadMail),
      picture: () => import('./content/downloadMail').then((file) => file.pictureOfMail),
      shown: () => import('./visitors/SharedMail').then((file) => file.SharedMail),
    },
  ],
  create: [
    {
      order: 109,
      label: text('nav:newsletter', 'Newsletter'),
      action: text('nav:newNewsletter', 'New Newsletter'),
      icon: Mail,
      href: '/create/email-editor?mode=blank',
      permission: 'create',
      permissionLevel: 'contribute',
    },
  ],
  help: () => import('./helpArticles').then((file) => file.helpArticles),
  records: [{ kind: 'newsletter', label: text('nav:newsletter', 'Newsletter'), icon: Mail, href: address }],
})
