import { useState } from 'react'
import { FileDrop, type FileUpload } from './FileDrop'

const started: FileUpload[] = [
  { id: '1', name: 'Glaze chart 2026.pdf' },
  { id: '2', name: 'Studio shelf.jpg', progress: 0.6 },
  { id: '3', name: 'Cobalt bottle.jpg', problem: 'The connection was lost.' },
]

export default function FileDropExamples() {
  const [uploads, setUploads] = useState(started)
  const add = (files: File[]) =>
    setUploads([...uploads, ...files.map((file) => ({ id: crypto.randomUUID(), name: file.name, progress: 0.1 }))])
  return (
    <div className="grid gap-4">
      <FileDrop
        label="Photos"
        help="JPG or PNG, up to 10 MB."
        accept="image/*,.pdf"
        multiple
        maxBytes={10_000_000}
        uploads={uploads}
        onFiles={add}
        onRetry={() => {}}
        onRemove={(id) => setUploads(uploads.filter((upload) => upload.id !== id))}
      />
      <FileDrop label="Price list" disabled accept=".csv" onFiles={add} />
    </div>
  )
}
