import { Signature } from 'lucide-react'
import { text } from '~/packages/core/text'
import { feature } from '~/shared/nav/feature'

export default feature({
  routes: [
    {
      path: '/settings/signatures',
      screen: () => import('./SignaturesScreen').then((file) => file.SignaturesScreen),
    },
  ],
  navigation: [
    {
      section: 'settings',
      group: text('nav:workspaceGroup', 'Workspace'),
      order: 155,
      href: '/settings/signatures',
      icon: Signature,
      label: text('nav:signatures', 'Email Signatures'),
      description: text('nav:signaturesDesc', 'Signatures for everyone, and lines that appear in every email'),
      keywords: text('nav:signaturesWords', 'mail footer disclaimer template'),
      minRole: 'admin',
    },
  ],
})
