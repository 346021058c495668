/** The vessels of the sample company, each drawn 200 wide and 230 high. */
const shapes = {
  vase: 'M72 0h56c6 0 8 6 6 12-8 24-10 44-6 70 6 40 12 60 12 92 0 36-14 56-40 56s-40-20-40-56c0-32 6-52 12-92 4-26 2-46-6-70-2-6 0-12 6-12z',
  jar: 'M62 60h76c4 0 6 4 4 8l-6 10c24 18 36 44 36 74 0 46-26 78-72 78s-72-32-72-78c0-30 12-56 36-74l-6-10c-2-4 0-8 4-8z',
  bowl: 'M14 130h172c0 46-28 78-62 90v10H76v-10c-34-12-62-44-62-90z',
  bottle: 'M84 10h32c-1 34-5 46 6 66 20 34 32 58 32 88 0 40-22 66-54 66s-54-26-54-66c0-30 12-54 32-88 11-20 7-32 6-66z',
  cup: 'M46 120h92v64c0 28-16 46-46 46s-46-18-46-46z',
}

type Props = { shape: keyof typeof shapes; x: number; y: number; size: number; fill: string; band?: string }

/** Stands in a drawing, in light from the left. `VesselLight` has to be on the page. */
export function Vessel({ shape, x, y, size, fill, band }: Props) {
  const path = shapes[shape]
  return (
    <g transform={`translate(${x} ${y}) scale(${size})`}>
      {shape === 'cup' && <path d="M138 136c34-8 40 46 0 44" fill="none" stroke={fill} strokeWidth="11" />}
      <path d={path} fill={fill} />
      {band && <path d={path} fill={band} clipPath="url(#vessel-band)" />}
      <path d={path} fill="#1b1410" opacity=".16" clipPath="url(#vessel-shade)" />
    </g>
  )
}

/** Where the shade and the band of all vessels lie. */
export const VesselLight = () => (
  <svg width="0" height="0" className="absolute" aria-hidden>
    <defs>
      <clipPath id="vessel-shade">
        <rect x="106" y="-10" width="120" height="260" />
      </clipPath>
      <clipPath id="vessel-band">
        <rect x="0" y="120" width="220" height="46" />
      </clipPath>
    </defs>
  </svg>
)
