// Adds to the types in `tsconfig.json`, which contain what browsers had in December 2022.

interface ReadonlyArray<T> {
  findLast<S extends T>(predicate: (value: T, index: number) => value is S): S | undefined
  findLast(predicate: (value: T, index: number) => unknown): T | undefined
  findLastIndex(predicate: (value: T, index: number) => unknown): number
}

interface Array<T> {
  findLast<S extends T>(predicate: (value: T, index: number) => value is S): S | undefined
  findLast(predicate: (value: T, index: number) => unknown): T | undefined
  findLastIndex(predicate: (value: T, index: number) => unknown): number
}

// The oldest supported browsers do not have these, so the code checks first whether they exist.

interface HTMLElement {
  showPopover?(): void
  hidePopover?(): void
}

interface Navigator {
  readonly userActivation?: { readonly hasBeenActive: boolean }
}
