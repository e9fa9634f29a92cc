import type { SqlConnection } from '@/platform/sqlite'
import { Turns } from '@/utils/turns'
import type { Successors } from './successors'
import { Writer } from './writer'

/** So many steps of promises after an answer count as its turn: more than any chain of callers has. */
const FOLLOWING_TASKS = 50

/** A write that waits so long for something else keeps everybody from the store. */
const PATIENCE_MS = 10_000

/**
 * Tells what a write asks of the database from what others ask meanwhile, who must wait for its end.
 * Nothing says who calls. But each answer of the engine comes in a turn of the event loop of its own,
 * and what runs in that turn follows from the answer: it is the write that asked.
 */
export class Caller {
  private present: RunningWrite | undefined
  private marks = 0

  get write(): RunningWrite | undefined {
    let write = this.present
    while (write && !write.isOpen) write = write.outer
    return write
  }

  /** From now until the end of this turn. */
  async mark(write: RunningWrite): Promise<void> {
    this.present = write
    this.marks += 1
    const mark = this.marks
    for (let task = 0; task < FOLLOWING_TASKS; task += 1) await null
    if (mark === this.marks) this.present = undefined
  }
}

/** A write while its work runs. What that work asks of the database runs within it. */
export class RunningWrite {
  readonly turns = new Turns()
  readonly connection: SqlConnection
  readonly writer: Writer
  isOpen = true
  private idle: ReturnType<typeof setTimeout> | undefined
  private giveUp: (error: Error) => void = () => {}

  constructor(
    connection: SqlConnection,
    private readonly caller: Caller,
    successors: Successors,
    readonly outer?: RunningWrite,
  ) {
    this.connection = {
      all: (sql, values) => this.ask(() => connection.all(sql, values)),
      run: (sql, values) => this.ask(() => connection.run(sql, values)),
      close: () => connection.close(),
    }
    this.writer = new Writer(successors.follow(this.connection), successors)
  }

  private async ask<T>(question: () => Promise<T>): Promise<T> {
    if (!this.isOpen) throw new Error('the write has ended')
    clearTimeout(this.idle)
    try {
      return await question()
    } finally {
      this.goOn()
    }
  }

  private goOn(): void {
    void this.caller.mark(this)
    clearTimeout(this.idle)
    if (!this.isOpen) return
    this.idle = setTimeout(
      () => this.giveUp(new Error('a write waits for something outside of the database')),
      PATIENCE_MS,
    )
  }

  /** Ends with the last of what the work has asked for. */
  async perform<T>(work: (writer: Writer) => Promise<T>): Promise<T> {
    const stuck = new Promise<never>((_, reject) => {
      this.giveUp = reject
    })
    const whole = async () => {
      this.goOn()
      const answer = await work(this.writer)
      await this.turns.end()
      return answer
    }
    try {
      return await Promise.race([whole(), stuck])
    } finally {
      this.isOpen = false
      clearTimeout(this.idle)
      // After a failure the rest is refused.
      await this.turns.end()
    }
  }
}
