/*
 * Connects the phone sign-in form to the backend and the reducer. Backend results are dispatched
 * as actions and the reducer derives the phase from them, while the typed number, the typed code
 * and the progress of a resend are kept in separate state. When the phase becomes authenticated,
 * an effect opens the next page after a short delay.
 */
import { useEffect, useReducer, useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { currentProduct } from '../../shell/product/product'
import { nextPage } from '../signin/nextPage'
import { createPhoneAuthBackend } from './phoneAuthBackend'
import { PHONE_AUTH_INITIAL_STATE, phoneAuthReducer } from './phoneAuthReducer'
import { isValidPhoneNumber, phoneDigits } from './phoneNumber'

const WELCOME_MS = 600

/** State and actions of the phone sign-in. Opens the next page after a successful sign-in. */
export function usePhoneSignIn() {
  const [next] = useState(nextPage)
  const [state, dispatch] = useReducer(phoneAuthReducer, PHONE_AUTH_INITIAL_STATE)
  const [backend] = useState(() => createPhoneAuthBackend())
  const [phone, setPhone] = useState('+91')
  const number = phoneDigits(phone)
  const [code, setCode] = useState('')
  const [resend, setResend] = useState<'idle' | 'sending' | 'sent'>('idle')
  /** The number to which the last code was sent. */
  const codeNumber = useRef('')

  /** Requests a code. If none can be sent, the player can still enter the previous one. */
  async function sendCode(nowMs: number) {
    const result = await backend.requestOtp(number, nowMs)
    if (result.ok) {
      codeNumber.current = number
      setCode('')
      dispatch({ ...result, type: 'REQUEST_OTP_OK' })
    } else {
      // After a failed resend to the same number, the earlier code can still be entered, so
      // VERIFY_OTP_FAIL leads back to awaiting_otp with the error. For a number that has not
      // received a code, the phase becomes error.
      const hasCode = number === codeNumber.current
      dispatch({ type: hasCode ? 'VERIFY_OTP_FAIL' : 'REQUEST_OTP_FAIL', reason: result.reason })
    }
    return result.ok
  }

  // The ref keeps the first navigate function, so a new one in a later render cannot restart the
  // timer below.
  const navigate = useRef(useNavigate())
  const isSignedIn = state.phase === 'authenticated'
  useEffect(() => {
    if (!isSignedIn) return
    const timer = setTimeout(() => navigate.current(next, { replace: true }), WELCOME_MS)
    // Leaving the page within the 600 ms cancels the navigation.
    return () => clearTimeout(timer)
  }, [isSignedIn, next])

  return {
    state,
    opensLobby: next === currentProduct().routes.lobby,
    phone,
    setPhone,
    code,
    // With a length of 6, a pasted "12 34-567" first becomes "1234567" and then "123456".
    setCode: (text: string) => setCode(text.replace(/[^0-9]/g, '').slice(0, state.expectedCodeLength)),
    resend,

    async requestCode() {
      const nowMs = Date.now()
      dispatch({ type: 'REQUEST_OTP_START', phone: number, nowMs })
      // The reducer has already entered the error phase for this number.
      if (!isValidPhoneNumber(number)) return
      setResend('idle')
      await sendCode(nowMs)
    },

    async verifyCode() {
      const nowMs = Date.now()
      dispatch({ type: 'VERIFY_OTP_START', code, nowMs })
      const result = await backend.verifyOtp(number, code, nowMs)
      dispatch(result.ok ? { ...result, type: 'VERIFY_OTP_OK' } : { type: 'VERIFY_OTP_FAIL', reason: result.reason })
    },

    async sendNewCode() {
      // REQUEST_OTP_START is not dispatched here, so the phase stays the same until the result
      // arrives.
      setResend('sending')
      setResend((await sendCode(Date.now())) ? 'sent' : 'idle')
    },

    changeNumber() {
      setCode('')
      dispatch({ type: 'SIGN_OUT' })
    },
  }
}
