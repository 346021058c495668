type Props = {
  /** The height in pixels. */
  size?: number
}

/** The mark of the product with its name. */
export function ProductLogo({ size = 28 }: Props) {
  const image = { height: size, width: Math.round((size * 489) / 128), loading: 'lazy' } as const
  return (
    <>
      <img {...image} alt="Zorvex" src="/images/zorvex-full-logo-original.webp" className="dark:hidden" />
      <img {...image} alt="Zorvex" src="/images/zorvex-full-logo-white.webp" className="hidden dark:block" />
    </>
  )
}
