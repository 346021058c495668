import type { ComponentProps } from 'react'

export function RingMarkIcon({ size = 16, ...svg }: ComponentProps<'svg'> & { size?: number }) {
  return (
    <svg aria-hidden width={size} height={size} viewBox="0 0 500 500" fill="currentColor" {...svg}>
      <path
        fillRule="evenodd"
        d="M0 250a250 250 0 1 0 500 0a250 250 0 1 0-500 0Zm125 0a125 125 0 1 1 250 0a125 125 0 1 1-250 0Z"
      />
    </svg>
  )
}
