import {
  autoScaleAxis,
  axisGrid,
  axisLabels,
  bar,
  cartesianAxes,
  chart,
  type ChartConfig,
  fixedScaleAxis,
  line,
  stepAxis,
} from "chartist";

export type ChartDrawing = {
  labels: string[];
  values: number[];
  isLine: boolean;
  /** The marks of the value axis; without them it fits its values, in whole numbers. */
  ticks?: number[];
  /** The place of a value that stands out, from 0. */
  marked?: number;
  format: (value: number) => string;
};

const LETTER = 7;

/** As many labels as have room, counted from the newest. */
function thinOut(labels: string[], box: Element) {
  const needed = labels.length * (Math.max(...labels.map(({ length }) => length)) * LETTER + 8);
  return (label: unknown, index: number) => {
    const step = Math.ceil(needed / box.clientWidth);
    return (labels.length - 1 - index) % step === 0 ? String(label) : null;
  };
}

function configure(box: Element, drawing: ChartDrawing): ChartConfig {
  const { isLine, ticks, marked, format } = drawing;
  const isRightToLeft = getComputedStyle(box).direction === "rtl";
  // Time runs in the direction of reading, so the newest value stands at the line's end.
  const inOrder = <Value>(list: Value[]) => (isRightToLeft ? [...list].reverse() : list);
  const labels = inOrder(drawing.labels);
  const shownLabel = thinOut(drawing.labels, box);
  const place = (index: number) => (isRightToLeft ? labels.length - 1 - index : index);

  return {
    data: { labels, series: [inOrder(drawing.values)] },
    axes: cartesianAxes([
      {
        id: "label",
        side: "bottom",
        type: stepAxis(),
        ticks: labels,
        labelTransform: (label, index) => shownLabel(label, place(index)),
      },
      {
        id: "value",
        side: isRightToLeft ? "right" : "left",
        type: ticks ? fixedScaleAxis() : autoScaleAxis(),
        ticks,
        low: 0,
        high: ticks?.at(-1),
        onlyInteger: true,
        labelTransform: (value) => format(Number(value)),
      },
    ]),
    layers: [
      axisGrid({ axes: ["value"] }),
      isLine ? line({ showArea: true, align: "center" }) : bar(),
      axisLabels(),
    ],
    on: {
      compose: (node) =>
        node.role === "point" && place(node.ctx.valueIndex) === marked
          ? node.addClass("marked")
          : undefined,
    },
  };
}

/** Draws into the element and follows its size; returns what ends that. */
export function drawChart(box: Element, drawing: ChartDrawing): () => void {
  const handle = chart(box, configure(box, drawing));
  return () => handle.destroy();
}
