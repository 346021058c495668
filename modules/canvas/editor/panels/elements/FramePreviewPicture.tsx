type Props = { clipPath: string; id: string }

/** A small landscape as a frame would show it. */
export function FramePreviewPicture({ clipPath, id }: Props) {
  return (
    <svg viewBox="0 0 48 48" width="48" height="48" aria-hidden="true">
      <defs>
        <clipPath id={`fp-${id}`}>
          <path d={clipPath} />
        </clipPath>
        <linearGradient id={`sky-${id}`} x1="0" y1="0" x2="0" y2="1">
          <stop offset="0" stopColor="#bfdbfe" />
          <stop offset="1" stopColor="#e0f2fe" />
        </linearGradient>
      </defs>
      <g clipPath={`url(#fp-${id})`}>
        <rect width="48" height="48" fill={`url(#sky-${id})`} />
        <g fill="#fff" opacity="0.8">
          <ellipse cx="14" cy="14" rx="5" ry="3" />
          <ellipse cx="18" cy="13" rx="4" ry="3" />
        </g>
        <path d="M0,32 Q8,22 18,30 Q28,20 36,28 Q42,24 48,28 L48,48 L0,48 Z" fill="#86c06c" />
        <path d="M0,36 Q12,28 24,34 Q36,26 48,32 L48,48 L0,48 Z" fill="#6aad4a" />
      </g>
    </svg>
  )
}
