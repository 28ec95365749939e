export function tryOrDefault<Result>(run: () => Result): Result | null
export function tryOrDefault<Result, Default>(run: () => Result, fallback: Default): Result | Default
export function tryOrDefault(run: () => unknown, fallback: unknown = null): unknown {
  try {
    return run()
  } catch {
    return fallback
  }
}
