import { useState } from 'react'
import { DeviceToolbar, previewDevices, type PreviewDevice } from '~/shared/ui/DeviceToolbar'
import { SignaturePreview } from './SignaturePreview'

const room = 336
/** Wider mail would be too small to read here. */
const widestMail = 480

/** A signature at the width that a mail has on a device, made small where it has no room. */
export function SignatureOnDevice({ html }: { html: string }) {
  const [device, setDevice] = useState<PreviewDevice>('desktop')
  const window = previewDevices.find(({ id }) => id === device)?.width ?? widestMail
  const width = Math.min(window, widestMail)
  const scale = Math.min(1, room / width)
  return (
    <div className="grid justify-items-start gap-3">
      <DeviceToolbar device={device} onDeviceChange={setDevice} />
      <div className="overflow-hidden rounded-md border" style={{ width: room, height: 280 }}>
        <div className="origin-top-left rtl:origin-top-right" style={{ width, transform: `scale(${scale})` }}>
          <SignaturePreview html={html} height={280 / scale} />
        </div>
      </div>
    </div>
  )
}
