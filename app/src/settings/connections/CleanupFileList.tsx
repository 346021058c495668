import { File } from 'lucide-react'

/** Where each file lies. */
export function CleanupFileList({ paths }: { paths: string[] }) {
  return (
    <ul className="grid grid-cols-1 gap-1.5">
      {paths.map((path, index) => (
        <li key={index} className="flex items-start gap-2">
          <File size={14} className="mt-0.5 shrink-0 text-subtle-foreground" aria-hidden />
          <span className="min-w-0 font-mono text-xs break-all">{path}</span>
        </li>
      ))}
    </ul>
  )
}
