import { Switch } from '~/shared/ui/Switch'

type Props = { id: string; label: string; help: string; on: boolean; onChange: (isOn: boolean) => void }

/** An option of the setup, with what it means. */
export function SetupToggleRow({ id, label, help, on, onChange }: Props) {
  return (
    <div id={id} className="font-medium [&_span>span]:font-normal">
      <Switch label={label} help={help} value={on} onChange={onChange} />
    </div>
  )
}
