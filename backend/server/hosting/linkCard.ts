import { escapeMarkup } from '~/packages/core/escapeMarkup'

/** What chats show of a link that somebody sends there: whose page it is. */
export type LinkCard = { name: string; picture?: string }

/** Programs that ask for a page to draw such a card. They read its head, and run nothing. */
const drawers =
  /whatsapp|externalhit|twitterbot|slackbot|linkedinbot|telegrambot|discordbot|uripreview|viber|kakaotalk-scrap|mattermost/i

export const drawsCards = ({ headers }: Request): boolean => drawers.test(headers.get('user-agent') ?? '')

/** A page document with the card of a company in place of our own. */
export function withCard(document: string, { name, picture }: LinkCard): string {
  const title = escapeMarkup(name)
  const facts = [
    `<title>${title}</title>`,
    `<meta property="og:title" content="${title}" />`,
    picture && `<meta property="og:image" content="${escapeMarkup(picture)}" />`,
  ]
  return document
    .replaceAll(/<title>[^<]*<\/title>|<meta (?:property="og:|name="(?:twitter:|description"))[^<>]*>/g, '')
    .replace('</head>', () => `${facts.filter(Boolean).join('')}</head>`)
}
