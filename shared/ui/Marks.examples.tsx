import { AppIconTile } from './AppIconTile'
import { AppLogoMark } from './AppLogoMark'
import { Button } from './Button'
import { ComingSoonBadge } from './ComingSoonBadge'
import { whileEditorIsBusy } from './editorActivity'
import { EditorActivityBar } from './EditorActivityBar'
import { HandlingStateBadge } from './HandlingStateBadge'
import { MicrosoftLogo } from './MicrosoftLogo'
import { RingMarkIcon } from './RingMarkIcon'
import { TrendLine } from './TrendLine'

const work = () => whileEditorIsBusy(new Promise((resolve) => setTimeout(resolve, 3000)))

export default function MarksExamples() {
  return (
    <div className="flex flex-wrap items-center gap-3">
      <AppLogoMark />
      <MicrosoftLogo size={20} />
      <RingMarkIcon />
      <AppIconTile name="Kiln Log" />
      <AppIconTile name="Halden Shop" logoUrl="/favicon.svg" size={44} />
      <ComingSoonBadge tooltip="Arrives with the autumn release" />
      <ComingSoonBadge size="sm" />
      <HandlingStateBadge state="ai_handled" />
      <HandlingStateBadge state="needs_human" />
      <TrendLine data={[3, 5, 4, 8, 7, 11]} />
      <TrendLine data={[9, 8, 8, 5, 6, 2]} />
      <Button onClick={() => void work()}>Editor at work</Button>
      <EditorActivityBar />
    </div>
  )
}
