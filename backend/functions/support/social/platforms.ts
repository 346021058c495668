/** The interface of Meta, of which each version is kept for two years. */
const graph = 'https://graph.facebook.com/v23.0'
const instagram = 'https://graph.instagram.com/v23.0'

export type PlatformName = 'whatsapp' | 'instagram' | 'messenger'

type Platform = {
  title: string
  /** Answers with the id of the account that a token is for. */
  trialUrl: (accountId: string) => string
  idField: string
  /** Where an answer goes, and in which words. */
  answer: (accountId: string, to: string, text: string) => { url: string; body: object }
  /** Tells who somebody is; WhatsApp says it with each message. */
  personUrl?: (id: string) => string
}

const direct = (to: string, text: string) => ({ recipient: { id: to }, messaging_type: 'RESPONSE', message: { text } })

export const platforms: Record<PlatformName, Platform> = {
  whatsapp: {
    title: 'WhatsApp',
    trialUrl: (id) => `${graph}/${encodeURIComponent(id)}?fields=id`,
    idField: 'id',
    answer: (id, to, text) => ({
      url: `${graph}/${encodeURIComponent(id)}/messages`,
      body: { messaging_product: 'whatsapp', to, type: 'text', text: { body: text } },
    }),
  },
  instagram: {
    title: 'Instagram',
    trialUrl: () => `${instagram}/me?fields=user_id`,
    idField: 'user_id',
    answer: (_, to, text) => ({ url: `${instagram}/me/messages`, body: direct(to, text) }),
    personUrl: (id) => `${instagram}/${encodeURIComponent(id)}?fields=name,username`,
  },
  messenger: {
    title: 'Messenger',
    trialUrl: () => `${graph}/me?fields=id`,
    idField: 'id',
    answer: (_, to, text) => ({ url: `${graph}/me/messages`, body: direct(to, text) }),
    personUrl: (id) => `${graph}/${encodeURIComponent(id)}?fields=name`,
  },
}

/** Under which name the keys of the workspace hold those of an account. */
export const keyOfChannel = (id: string): string => `support-channel ${id}`

/** Where WhatsApp tells the address of a file. */
export const mediaUrl = (id: string): string => `${graph}/${encodeURIComponent(id)}`
