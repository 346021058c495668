import type { ReactNode } from 'react'
import type { SketchName } from './blockKinds'

type BarProps = { x: number; y: number; width: number; height?: number; isStrong?: boolean }

const Bar = ({ x, y, width, height = 5, isStrong }: BarProps) => (
  <rect {...{ x, y, width, height }} rx={2} className={isStrong ? 'fill-current' : 'fill-current opacity-35'} />
)
const Box = ({
  x,
  y,
  width,
  height,
  children,
}: Omit<BarProps, 'height'> & { height: number; children?: ReactNode }) => (
  <>
    <rect {...{ x, y, width, height }} rx={4} className="fill-card stroke-current/25" />
    {children}
  </>
)
const Blue = (bar: BarProps) => <rect {...bar} height={bar.height ?? 5} rx={2} className="fill-primary" />
const Hill = ({ x, y }: { x: number; y: number }) => (
  <>
    <path d={`M${x + 4} ${y + 26}l10 -12 8 8 6 -5 10 9`} className="fill-none stroke-current/50" />
    <circle cx={x + 34} cy={y + 9} r={3} className="fill-current opacity-35" />
  </>
)

const columns = [16, 76, 136]
const sketches: Record<SketchName, ReactNode> = {
  hero: (
    <>
      <Bar x={50} y={30} width={100} height={10} isStrong />
      <Bar x={65} y={48} width={70} />
      <Blue x={58} y={66} width={38} height={14} />
      <Box x={104} y={66} width={38} height={14} />
    </>
  ),
  cards: (
    <>
      <Bar x={60} y={12} width={80} height={7} isStrong />
      <Bar x={75} y={24} width={50} />
      {columns.map((x) => (
        <Box key={x} x={x} y={38} width={48} height={58}>
          <Bar x={x} y={38} width={48} height={30} />
          <Bar x={x + 6} y={74} width={30} isStrong />
          <Bar x={x + 6} y={84} width={22} height={4} />
        </Box>
      ))}
    </>
  ),
  text: (
    <Box x={30} y={14} width={140} height={82}>
      <Bar x={42} y={26} width={60} height={7} isStrong />
      {[112, 104, 96, 80, 56].map((width, row) => (
        <Bar key={width} x={42} y={42 + row * 10} width={width} height={4} />
      ))}
    </Box>
  ),
  list: (
    <>
      <Bar x={20} y={12} width={70} height={7} isStrong />
      {[28, 54, 80].map((y) => (
        <Box key={y} x={20} y={y} width={160} height={20}>
          <Blue x={27} y={y + 4} width={9} height={12} />
          <Bar x={44} y={y + 8} width={70} />
          <Bar x={150} y={y + 6} width={22} height={8} />
        </Box>
      ))}
    </>
  ),
  video: (
    <>
      <Bar x={60} y={10} width={80} height={7} isStrong />
      <Box x={40} y={24} width={120} height={64}>
        <circle cx={100} cy={56} r={13} className="fill-primary" />
        <path d="M96 49l11 7-11 7z" className="fill-primary-foreground" />
      </Box>
      <Bar x={70} y={95} width={60} height={4} />
    </>
  ),
  'image grid': (
    <>
      <Bar x={60} y={8} width={80} height={7} isStrong />
      {[22, 64].flatMap((y) =>
        [28, 78, 128].map((x) => (
          <Box key={`${x} ${y}`} x={x} y={y} width={44} height={36}>
            <Hill x={x} y={y} />
          </Box>
        )),
      )}
    </>
  ),
  'card grid': [10, 58].flatMap((y) =>
    [20, 104].map((x) => (
      <Box key={`${x} ${y}`} x={x} y={y} width={76} height={42}>
        <Bar x={x} y={y} width={76} height={18} />
        <Bar x={x + 6} y={y + 24} width={46} isStrong />
        <Bar x={x + 6} y={y + 33} width={32} height={4} />
      </Box>
    )),
  ),
  products: (
    <>
      <Bar x={60} y={8} width={80} height={7} isStrong />
      {columns.map((x) => (
        <Box key={x} x={x} y={22} width={48} height={78}>
          <Bar x={x} y={22} width={48} height={34} />
          <Bar x={x + 6} y={62} width={30} isStrong />
          <Blue x={x + 6} y={72} width={18} />
          <Bar x={x + 6} y={84} width={36} height={10} />
        </Box>
      ))}
    </>
  ),
  generic: (
    <>
      <rect
        x={30}
        y={18}
        width={140}
        height={74}
        rx={6}
        className="fill-none stroke-current/50 [stroke-dasharray:5_4]"
      />
      <circle cx={100} cy={55} r={13} className="fill-none stroke-current/60" />
      <path d="M100 49v12M94 55h12" className="stroke-current/60" />
    </>
  ),
}

/** A small drawing of what a section looks like. */
export const SectionSketch = ({ name }: { name: SketchName }) => (
  <svg viewBox="0 0 200 110" aria-hidden className="w-full rounded-md bg-muted text-muted-foreground">
    {sketches[name]}
  </svg>
)
