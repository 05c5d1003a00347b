/** Paper that falls over the page. Lengths are pixels, times are frames of a 60th of a second. */

export type Particle = {
  id: number;
  x: number;
  y: number;
  vx: number;
  vy: number;
  /** In degrees. */
  rotation: number;
  rotationSpeed: number;
  color: string;
  shape: "circle" | "square" | "triangle";
  size: number;
  opacity: number;
  /** 1 when new; gone at 0. */
  life: number;
};

type Sheet = { width: number; height: number };

const SHAPES: readonly Particle["shape"][] = ["circle", "square", "triangle"];
const COLOURS: readonly string[] = [
  "#FF6B6B",
  "#4ECDC4",
  "#45B7D1",
  "#96CEB4",
  "#FFEAA7",
  "#DDA0DD",
  "#98D8C8",
  "#F7DC6F",
  "#BB8FCE",
  "#85C1E9",
  "#82E0AA",
  "#F8C471",
  "#EC7063",
  "#5DADE2",
  "#58D68D",
];

const GRAVITY = 0.08;
const AGEING = 0.006;
const MARGIN = 50;

const oneOf = <Value>(values: readonly Value[]) =>
  values[Math.floor(Math.random() * values.length)];

/** A new one starts just above the window. */
export function createParticle({ width }: Sheet, speed: number): Particle {
  return {
    id: Math.random(),
    x: Math.random() * width,
    y: -10,
    vx: (Math.random() - 0.5) * 3 * speed,
    vy: (2 * Math.random() + 1) * speed,
    rotation: 360 * Math.random(),
    rotationSpeed: (Math.random() - 0.5) * 8,
    color: oneOf(COLOURS),
    shape: oneOf(SHAPES),
    size: 8 * Math.random() + 4,
    opacity: 1,
    life: 1,
  };
}

/** The first ones are all over the window at once. */
export function firstBurst(sheet: Sheet, speed: number, maximum: number): Particle[] {
  return Array.from({ length: Math.min(20, maximum) }, () => ({
    ...createParticle(sheet, speed),
    y: Math.random() * sheet.height,
  }));
}

/** Lets them fall for a time; those that have left the window or lived out are dropped. */
export function fall(particles: Particle[], time: number, sheet: Sheet, speed: number) {
  return particles
    .map((particle) => ({
      ...particle,
      x: particle.x + particle.vx * time,
      y: particle.y + particle.vy * time,
      vy: particle.vy + GRAVITY * time * speed,
      rotation: particle.rotation + particle.rotationSpeed * time,
      opacity: Math.max(0, particle.life),
      life: particle.life - AGEING * time,
    }))
    .filter(
      ({ x, y, life }) =>
        life > 0 && y < sheet.height + MARGIN && x > -MARGIN && x < sheet.width + MARGIN,
    );
}
