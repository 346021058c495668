import type { ComponentType } from 'react'

/** A page for people outside, opened by a link that ends in a secret. */
export type VisitorPage = {
  /** What stands before the secret, such as "/p/d/". */
  address: string
  /** Of its texts, which come before the page is drawn. */
  namespace: string
  /** Loaded when such a link is opened. */
  screen: () => Promise<ComponentType<{ token: string }>>
}

export const visitorPage = (page: VisitorPage): VisitorPage => page
