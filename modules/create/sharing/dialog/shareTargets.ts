import { AtSign, Camera, type LucideIcon, Mail, MessageCircle } from 'lucide-react'

/** A platform on which a link is passed on. */
export type ShareTarget = {
  id: string
  name: string
  color: string
  /** Its sign, or the letters by which people know it. */
  icon: LucideIcon | string
  getUrl: (link: string, title: string) => string
  /** It takes no link by an address: the link is copied instead. */
  copyOnly?: boolean
}

const address = (base: string, query: Record<string, string>) => `${base}?${new URLSearchParams(query)}`

export const shareTargets: ShareTarget[] = [
  {
    id: 'email',
    name: 'Email',
    color: '#475467',
    icon: Mail,
    getUrl: (link, title) => `mailto:?subject=${encodeURIComponent(title)}&body=${encodeURIComponent(link)}`,
  },
  {
    id: 'linkedin',
    name: 'LinkedIn',
    color: '#0a66c2',
    icon: 'in',
    getUrl: (url) => address('https://www.linkedin.com/sharing/share-offsite/', { url }),
  },
  {
    id: 'facebook',
    name: 'Facebook',
    color: '#1468d6',
    icon: 'f',
    getUrl: (u) => address('https://www.facebook.com/sharer/sharer.php', { u }),
  },
  {
    id: 'whatsapp',
    name: 'WhatsApp',
    color: '#137a45',
    icon: MessageCircle,
    getUrl: (link, title) => address('https://wa.me/', { text: `${title} ${link}` }),
  },
  {
    id: 'threads',
    name: 'Threads',
    color: '#101828',
    icon: AtSign,
    getUrl: (link, title) => address('https://www.threads.net/intent/post', { text: `${title} ${link}` }),
  },
  { id: 'instagram', name: 'Instagram', color: '#b42a70', icon: Camera, getUrl: (link) => link, copyOnly: true },
]
