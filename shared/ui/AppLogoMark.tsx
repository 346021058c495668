/** The mark of the product. */
export function AppLogoMark({ size = 28 }: { size?: number }) {
  return (
    <svg role="img" aria-label="Zorvex" width={size} height={size} viewBox="0 0 32 32">
      <rect width="32" height="32" rx="8" className="fill-primary" />
      <path
        d="M9.5 10.5h13l-13 11h13"
        fill="none"
        className="stroke-primary-foreground"
        strokeWidth="3"
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </svg>
  )
}
