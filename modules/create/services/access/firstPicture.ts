/** A design that the page document has drawn while the application was still arriving. */
export type FirstPicture = { id: string; name: string; /** The page with what lies beside it. */ place: HTMLElement }

declare global {
  interface Window {
    __zorvexFirstPicture?: FirstPicture
  }
}

/** Stays where the design will be until that is there. */
export const firstPicture = (): FirstPicture | undefined => {
  const drawn = window.__zorvexFirstPicture
  return drawn && new URLSearchParams(location.search).get('design') === drawn.id ? drawn : undefined
}

export const forgetFirstPicture = () => delete window.__zorvexFirstPicture
