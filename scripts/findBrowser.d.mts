export function findProgram(name: string): string | undefined
export function findBrowser(): Promise<string | undefined>
export function hasWebKit(): boolean
