import { text, type Text } from '~/packages/core/text'

type Guide = {
  name: string
  logo: string
  steps: Text[]
  /** What the provider itself says about it. */
  help?: string
}

/** How records are added where people manage their domains. */
export const dnsProviderGuides = {
  cloudflare: {
    name: 'Cloudflare',
    logo: '☁️',
    steps: [
      text('dnsGuides:cloudflare.open', 'Log in to your Cloudflare dashboard'),
      text('dnsGuides:cloudflare.domain', 'Select your domain from the list'),
      text('dnsGuides:cloudflare.dns', "Click on 'DNS' in the left sidebar"),
      text('dnsGuides:cloudflare.add', "Add each record shown below using the '+ Add record' button"),
      text(
        'dnsGuides:cloudflare.proxy',
        "Make sure the proxy status is set to 'DNS only' (grey cloud) for CNAME records",
      ),
    ],
    help: 'https://developers.cloudflare.com/dns/manage-dns-records/how-to/create-dns-records/',
  },
  godaddy: {
    name: 'GoDaddy',
    logo: '🌐',
    steps: [
      text('dnsGuides:godaddy.open', 'Log in to your GoDaddy account'),
      text('dnsGuides:godaddy.domain', "Go to 'My Products' and find your domain"),
      text('dnsGuides:godaddy.dns', "Click 'DNS' or 'Manage DNS'"),
      text('dnsGuides:godaddy.add', "Add each record using 'Add New Record'"),
      text('dnsGuides:godaddy.wait', 'For TXT records, you may need to wait up to 48 hours for propagation'),
    ],
    help: 'https://www.godaddy.com/help/add-a-txt-record-19232',
  },
  namecheap: {
    name: 'Namecheap',
    logo: '🏷️',
    steps: [
      text('dnsGuides:namecheap.open', 'Log in to your Namecheap account'),
      text('dnsGuides:namecheap.domain', "Go to 'Domain List' and click 'Manage' on your domain"),
      text('dnsGuides:namecheap.dns', "Click on 'Advanced DNS'"),
      text('dnsGuides:namecheap.add', "Add each record under 'Host Records'"),
    ],
    help: 'https://www.namecheap.com/support/knowledgebase/article.aspx/317/2237/how-do-i-add-txtspfdkimdmarc-records-for-my-domain/',
  },
  crazydomains: {
    name: 'Crazy Domains',
    logo: '🎯',
    steps: [
      text('dnsGuides:crazydomains.open', 'Log in to your Crazy Domains account'),
      text('dnsGuides:crazydomains.domain', "Go to 'My Domains' and select your domain"),
      text('dnsGuides:crazydomains.dns', "Click on 'DNS Settings' or 'Manage DNS'"),
      text('dnsGuides:crazydomains.add', 'Add each record using the DNS management interface'),
      text('dnsGuides:crazydomains.wait', 'Allow up to 24-48 hours for DNS changes to propagate'),
    ],
    help: 'https://www.crazydomains.com.au/help/',
  },
  googledomains: {
    name: 'Google Domains / Squarespace',
    logo: '🔍',
    steps: [
      text('dnsGuides:googledomains.open', 'Log in to Google Domains (now Squarespace Domains)'),
      text('dnsGuides:googledomains.domain', 'Select your domain'),
      text('dnsGuides:googledomains.dns', "Click on 'DNS' in the left menu"),
      text('dnsGuides:googledomains.add', "Add each record under 'Custom records'"),
    ],
    help: 'https://support.squarespace.com/hc/en-us/articles/360002101888',
  },
  route53: {
    name: 'AWS Route 53',
    logo: '🔶',
    steps: [
      text('dnsGuides:route53.open', 'Log in to AWS Console and go to Route 53'),
      text('dnsGuides:route53.domain', 'Select your hosted zone'),
      text('dnsGuides:route53.create', "Click 'Create record'"),
      text('dnsGuides:route53.type', 'Choose the record type (TXT, CNAME, etc.)'),
      text('dnsGuides:route53.add', "Enter the record details and click 'Create'"),
    ],
    help: 'https://docs.aws.amazon.com/Route53/latest/DeveloperGuide/resource-record-sets-creating.html',
  },
  other: {
    name: 'Other Provider',
    logo: '🌍',
    steps: [
      text('dnsGuides:other.open', 'Log in to your domain registrar or DNS provider'),
      text('dnsGuides:other.dns', 'Find the DNS management or DNS settings section'),
      text('dnsGuides:other.add', 'Add each record with the exact values shown below'),
      text('dnsGuides:other.wait', 'Allow up to 48-72 hours for DNS propagation'),
    ],
  },
} satisfies Record<string, Guide>

export type DnsProvider = keyof typeof dnsProviderGuides

export const guideOf = (provider: DnsProvider): Guide => dnsProviderGuides[provider]
