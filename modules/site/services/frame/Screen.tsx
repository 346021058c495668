type Props = {
  /** Of the files that `tools/pictures/drawSiteScreens.mjs` makes: one for each theme. */
  name: string
  /** What there is to see. */
  alt: string
  isPhone?: boolean
  /** Shown at once, without waiting until it is scrolled into view. */
  isFirst?: boolean
}

export const screenSize = { width: 1280, height: 800 }

/** A page of the product as it is, in the theme of the reader. */
export function Screen({ name, alt, isPhone = false, isFirst = false }: Props) {
  const size = isPhone ? { width: 390, height: 780 } : screenSize
  // What is not displayed is not fetched, as long as it may wait.
  const image = { ...size, loading: 'lazy', decoding: 'async' } as const
  return (
    <>
      <img
        {...image}
        alt={alt}
        src={`/images/site/${name}-light.webp`}
        fetchPriority={isFirst ? 'high' : undefined}
        className="h-auto w-full dark:hidden"
      />
      <img {...image} alt={alt} src={`/images/site/${name}-dark.webp`} className="hidden h-auto w-full dark:block" />
    </>
  )
}
