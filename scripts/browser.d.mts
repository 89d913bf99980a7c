export const ownStudio: Record<string, string>
export function findChromium(): string | undefined
