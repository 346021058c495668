import { FileText, Folder } from 'lucide-react'
import { useState } from 'react'
import { Accordion } from './Accordion'
import { ActionCardButton } from './ActionCardButton'
import { Card } from './Card'
import { CopyRowButton } from './CopyRowButton'
import { CountBadge } from './CountBadge'
import { DeviceToolbar, type PreviewDevice } from './DeviceToolbar'
import { FolderTreeRows } from './FolderTreeRows'
import { QuickActionCard } from './QuickActionCard'
import { Resizable } from './Resizable'
import { Tree } from './Tree'

const files = [
  { id: 'press', parentId: null, label: 'Press kit', icon: Folder },
  { id: 'photos', parentId: 'press', label: 'Photos', icon: Folder },
  { id: 'shelf', parentId: 'photos', label: 'Studio shelf', icon: FileText },
  { id: 'prices', parentId: null, label: 'Autumn price list', icon: FileText },
]
const folders = files.map(({ id, parentId, label }) => ({ id, parent_id: parentId, name: label }))

export default function PanelsExamples() {
  const [selected, setSelected] = useState('shelf')
  const [width, setWidth] = useState(200)
  const [device, setDevice] = useState<PreviewDevice>('desktop')
  return (
    <div className="grid gap-4">
      <Card title="Deals" count={42} open={{ href: '/kit', label: 'Open Deals' }}>
        <p className="px-4 pb-4 text-sm">Retail launch, 14 stores</p>
      </Card>
      <DeviceToolbar device={device} onDeviceChange={setDevice} />
      <QuickActionCard
        accent
        icon={FileText}
        label="New order"
        description="At the counter"
        onClick={() => undefined}
      />
      <QuickActionCard icon={Folder} label="Open the till" onClick={() => undefined} />
      <ActionCardButton
        title="First name"
        subtitle="From the profile"
        iconBadge={<FileText size={16} aria-hidden />}
        onClick={() => undefined}
      />
      <CopyRowButton title="{{first_name}}" copied onClick={() => undefined} />
      <Tree label="Files" items={files} selected={selected} onSelect={setSelected} />
      <Accordion
        sections={[
          { title: 'Sizes', mark: <CountBadge count={3} />, isOpen: true, content: 'Small, medium and large' },
          { title: 'Care', content: 'Safe in the oven and the dishwasher' },
        ]}
      />
      <div>
        <FolderTreeRows items={folders} currentId="photos" selected="prices" onSelect={() => {}} />
      </div>
      <div className="flex h-24 rounded-md border">
        <Resizable label="Width of the list" width={width} min={120} max={280} onChange={setWidth}>
          <p className="px-3 py-1 text-sm">Firings</p>
        </Resizable>
        <div className="flex-1 border-s bg-muted" />
      </div>
    </div>
  )
}
