/*
 * Scales a fixed canvas by one factor, so that its content can use fixed pixel sizes. The hook
 * measures the window on mount and again whenever it is resized or rotated.
 */
import { type ReactNode, useLayoutEffect, useState } from 'react'
import './PreviewStage.css'

const PREVIEW_CANVAS_WIDTH = 1920
const PREVIEW_CANVAS_HEIGHT = 900

/** Scales the preview, which is designed for a fixed size, to fit the window. */
export function PreviewStage({ children }: { children: ReactNode }) {
  const scale = usePreviewScale()
  return (
    <div className="vp-stage" data-testid="v304-stage">
      <div
        className="vp-stage__canvas"
        data-testid="v304-stage-inner"
        style={{ width: PREVIEW_CANVAS_WIDTH, height: PREVIEW_CANVAS_HEIGHT, transform: `scale(${scale})` }}
      >
        {children}
      </div>
    </div>
  )
}

function usePreviewScale(): number {
  const [scale, setScale] = useState(1)
  // A layout effect runs before the browser paints, so the initial scale of 1 is not seen.
  useLayoutEffect(() => {
    // The smaller ratio fits both sides: 1280 × 720 gives min(0.667, 0.8) = 0.667. Larger windows
    // can give more than 1.
    const measure = () =>
      setScale(Math.min(window.innerWidth / PREVIEW_CANVAS_WIDTH, window.innerHeight / PREVIEW_CANVAS_HEIGHT))
    measure()
    window.addEventListener('resize', measure)
    window.addEventListener('orientationchange', measure)
    // Removal works only with the same function object that was added.
    return () => {
      window.removeEventListener('resize', measure)
      window.removeEventListener('orientationchange', measure)
    }
  }, [])
  return scale
}
