/** Browsers report the keyboard by themselves. */
export { Fragment as KeyboardFrame } from 'react'
