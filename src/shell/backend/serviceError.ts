/** What a service of the backend throws: a code for the program, a message that players may read. */
export class ServiceError<Code extends string = string> extends Error {
  constructor(
    readonly code: Code,
    message: string,
    /** The backend's own words, for whoever looks for the reason; never shown. */
    cause?: unknown,
  ) {
    super(message, { cause })
    this.name = new.target.name
  }
}
