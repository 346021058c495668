import { translations } from '~/packages/core/translations'

/** Needs no stylesheet and no provider: it also stands in for an application that has fallen apart. */
export function RootLoadingScreen({ message }: { message?: string }) {
  const { t } = translations
  return (
    <output
      aria-label={t('common:loading', 'Loading')}
      style={{
        position: 'fixed',
        inset: 0,
        display: 'flex',
        flexDirection: 'column',
        alignItems: 'center',
        justifyContent: 'center',
        gap: 16,
        background: 'hsl(var(--background, 222 47% 11%))',
        color: 'hsl(var(--foreground, 220 20% 93%))',
        font: "14px/22px 'Golos Text', system-ui, sans-serif",
      }}
    >
      {!message && (
        <span
          style={{
            width: 28,
            height: 28,
            boxSizing: 'border-box',
            border: '3px solid hsl(var(--border, 220 28% 24%))',
            borderTopColor: 'currentColor',
            borderRadius: '50%',
            animation: 'boot-turn .8s linear infinite',
          }}
        />
      )}
      {message && (
        <>
          <p style={{ maxWidth: 280, margin: 0, textAlign: 'center' }}>{message}</p>
          <button
            type="button"
            onClick={() => location.reload()}
            style={{
              height: 32,
              padding: '0 12px',
              border: '1px solid hsl(var(--input, 219 22% 36%))',
              borderRadius: 8,
              background: 'transparent',
              color: 'inherit',
              font: 'inherit',
            }}
          >
            {t('common:reload', 'Reload')}
          </button>
        </>
      )}
    </output>
  )
}
