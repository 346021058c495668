import { text, type Text } from '~/packages/core/text'

type Guide = {
  name: string
  logo: string
  steps: Text[]
  /** What the provider itself says about it. */
  help?: string
}

const step = (key: string, english: string) => text(`dnsGuides:${key}`, english)

/** How records are added where people manage their domains. */
export const dnsProviderGuides = {
  cloudflare: {
    name: 'Cloudflare',
    logo: '☁️',
    steps: [
      step('cloudflare.open', 'Log in to your Cloudflare dashboard'),
      step('cloudflare.domain', 'Select your domain from the list'),
      step('cloudflare.dns', "Click on 'DNS' in the left sidebar"),
      step('cloudflare.add', "Add each record shown below using the '+ Add record' button"),
      step('cloudflare.proxy', "Make sure the proxy status is set to 'DNS only' (grey cloud) for CNAME records"),
    ],
    help: 'https://developers.cloudflare.com/dns/manage-dns-records/how-to/create-dns-records/',
  },
  godaddy: {
    name: 'GoDaddy',
    logo: '🌐',
    steps: [
      step('godaddy.open', 'Log in to your GoDaddy account'),
      step('godaddy.domain', "Go to 'My Products' and find your domain"),
      step('godaddy.dns', "Click 'DNS' or 'Manage DNS'"),
      step('godaddy.add', "Add each record using 'Add New Record'"),
      step('godaddy.wait', 'For TXT records, you may need to wait up to 48 hours for propagation'),
    ],
    help: 'https://www.godaddy.com/help/add-a-txt-record-19232',
  },
  namecheap: {
    name: 'Namecheap',
    logo: '🏷️',
    steps: [
      step('namecheap.open', 'Log in to your Namecheap account'),
      step('namecheap.domain', "Go to 'Domain List' and click 'Manage' on your domain"),
      step('namecheap.dns', "Click on 'Advanced DNS'"),
      step('namecheap.add', "Add each record under 'Host Records'"),
    ],
    help: 'https://www.namecheap.com/support/knowledgebase/article.aspx/317/2237/how-do-i-add-txtspfdkimdmarc-records-for-my-domain/',
  },
  crazydomains: {
    name: 'Crazy Domains',
    logo: '🎯',
    steps: [
      step('crazydomains.open', 'Log in to your Crazy Domains account'),
      step('crazydomains.domain', "Go to 'My Domains' and select your domain"),
      step('crazydomains.dns', "Click on 'DNS Settings' or 'Manage DNS'"),
      step('crazydomains.add', 'Add each record using the DNS management interface'),
      step('crazydomains.wait', 'Allow up to 24-48 hours for DNS changes to propagate'),
    ],
    help: 'https://www.crazydomains.com.au/help/',
  },
  googledomains: {
    name: 'Google Domains / Squarespace',
    logo: '🔍',
    steps: [
      step('googledomains.open', 'Log in to Google Domains (now Squarespace Domains)'),
      step('googledomains.domain', 'Select your domain'),
      step('googledomains.dns', "Click on 'DNS' in the left menu"),
      step('googledomains.add', "Add each record under 'Custom records'"),
    ],
    help: 'https://support.squarespace.com/hc/en-us/articles/360002101888',
  },
  route53: {
    name: 'AWS Route 53',
    logo: '🔶',
    steps: [
      step('route53.open', 'Log in to AWS Console and go to Route 53'),
      step('route53.domain', 'Select your hosted zone'),
      step('route53.create', "Click 'Create record'"),
      step('route53.type', 'Choose the record type (TXT, CNAME, etc.)'),
      step('route53.add', "Enter the record details and click 'Create'"),
    ],
    help: 'https://docs.aws.amazon.com/Route53/latest/DeveloperGuide/resource-record-sets-creating.html',
  },
  other: {
    name: 'Other Provider',
    logo: '🌍',
    steps: [
      step('other.open', 'Log in to your domain registrar or DNS provider'),
      step('other.dns', 'Find the DNS management or DNS settings section'),
      step('other.add', 'Add each record with the exact values shown below'),
      step('other.wait', 'Allow up to 48-72 hours for DNS propagation'),
    ],
  },
} satisfies Record<string, Guide>

export type DnsProvider = keyof typeof dnsProviderGuides

export const guideOf = (provider: DnsProvider): Guide => dnsProviderGuides[provider]
