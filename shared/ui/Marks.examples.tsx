import { AppIconTile } from './AppIconTile'
import { AppLogoMark } from './AppLogoMark'
import { ComingSoonBadge } from './ComingSoonBadge'
import { MicrosoftLogo } from './MicrosoftLogo'
import { StepIndicator } from './StepIndicator'
import { TrendLine } from './TrendLine'

export default function MarksExamples() {
  return (
    <div className="flex flex-wrap items-center gap-3">
      <AppLogoMark />
      <MicrosoftLogo size={20} />
      <AppIconTile name="Kiln Log" />
      <AppIconTile name="Halden Shop" logoUrl="/favicon.svg" size={44} />
      <ComingSoonBadge tooltip="Arrives with the autumn release" />
      <ComingSoonBadge size="sm" />
      <TrendLine data={[3, 5, 4, 8, 7, 11]} />
      <TrendLine data={[9, 8, 8, 5, 6, 2]} />
      <StepIndicator step={1} label="Test the rules" status="done" />
      <StepIndicator step={2} label="Map people" status="active" />
      <StepIndicator step={3} label="Move" status="pending" />
    </div>
  )
}
