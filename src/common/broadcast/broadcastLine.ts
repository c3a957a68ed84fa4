import { by, call, sequence } from '~/engine/actions';
import { Component } from '~/engine/component';
import type { Node } from '~/engine/node';
import type { RichText } from '~/engine/widgets/richText';
import { oneLine } from '../tool/format';
import { on, type Place, pill, rich, sprite } from '../widget/kit';
import { type BroadcastLine, ScrollMessageManager } from './ScrollMessageManager';

/** Design pixels per second. */
const PACE = 200;
/** Seconds until the first broadcast. */
const FIRST_AFTER = 0.5;

/** The line on which broadcasts run from right to left. While it is shown, it is the scene's line. */
export class showScrollMessageNode extends Component implements BroadcastLine {
  text!: RichText;
  /** Visible only while a broadcast runs. */
  quietBar?: Node;

  override onEnable() {
    ScrollMessageManager.setLine(this);
    this.scheduleOnce(() => ScrollMessageManager.showInvented(), FIRST_AFTER);
  }
  override onDisable() {
    ScrollMessageManager.setLine(null);
  }

  scroll(text: string, onEnd: () => void) {
    const { node: words } = this.text;
    const { width } = this.node;
    // The names of players in it must not break the line or turn it around.
    this.text.text = oneLine(text);
    words.x = width / 2;
    const way = width + words.width;
    words.stopAllActions();
    words.runAction(
      sequence(
        by(way / PACE, { x: -way }),
        call(() => {
          this.show(false);
          onEnd();
        }),
      ),
    );
    this.show(true);
  }

  private show(isRunning: boolean) {
    if (this.quietBar) this.quietBar.opacity = isRunning ? 255 : 0;
  }
}

/** A broadcast line that is visible only while a broadcast runs. */
export function quietBroadcastLine(width: number, place?: Place): Node {
  const bar = broadcastLine(width, { ...place, opacity: 0 });
  bar.getComponentsInChildren(showScrollMessageNode)[0]!.quietBar = bar;
  return bar;
}

/** The broadcast line with its background and icon. */
export function broadcastLine(width: number, place?: Place): Node {
  const text = rich('', { size: 30, bold: true, color: 0xffffff }, { anchorX: 0, name: 'RichText' });
  const line = on(Object.assign(new showScrollMessageNode(), { text }), { width: width - 96, height: 56, x: 28 }, text);
  line.node.clips = true;
  return pill(width, 56, place, line, sprite('hall/icon/notice', { x: 40 - width / 2, scale: 52 / 128, name: 'laba' }));
}
