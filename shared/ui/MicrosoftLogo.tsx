const squares = [
  { x: 1, y: 1, color: '#F25022' },
  { x: 13, y: 1, color: '#7FBA00' },
  { x: 1, y: 13, color: '#00A4EF' },
  { x: 13, y: 13, color: '#FFB900' },
]

export function MicrosoftLogo({ size = 16 }: { size?: number }) {
  return (
    <svg aria-hidden width={size} height={size} viewBox="0 0 24 24">
      {squares.map(({ x, y, color }) => (
        <rect key={color} x={x} y={y} width="10" height="10" fill={color} />
      ))}
    </svg>
  )
}
